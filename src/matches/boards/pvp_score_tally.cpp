#include "pvp_score_tally.h"

#include "per_game.h"

namespace {

using Entry = PvpScoreTally::Entry;

const PerGame<QList<Entry>> entries;

const auto keyOf = [](const Entry& entry) { return std::pair(entry.nick, entry.heroId); };

Entry& FindOrAddEntry(const QString& nick, std::uint32_t heroId, const QString& icon) {
  const auto found = std::ranges::find(*entries, std::pair(nick, heroId), keyOf);
  Entry& entry = found != entries->end() ? *found : entries->emplace_back(Entry{nick, heroId});
  if (!icon.isEmpty()) entry.icon = icon;
  return entry;
}

}  // namespace

void PvpScoreTally::Reset() { entries->clear(); }
const QList<Entry>& PvpScoreTally::Entries() { return *entries; }

void PvpScoreTally::RecordKill(const QString& killerIcon, const QString& killerNick, const QString& victimIcon,
                               const QString& victimNick, std::uint32_t killerId, std::uint32_t victimId) {
  const bool isSuicide = std::pair(killerNick, killerId) == std::pair(victimNick, victimId);
  if (!killerNick.isEmpty() && !isSuicide) ++FindOrAddEntry(killerNick, killerId, killerIcon).kills;
  if (!victimNick.isEmpty()) ++FindOrAddEntry(victimNick, victimId, victimIcon).deaths;
}

void PvpScoreTally::SetCounts(std::uint32_t heroId, int kills, int deaths) {
  for (Entry& entry : *entries)
    if (entry.heroId == heroId) entry.kills = kills, entry.deaths = deaths;
}

std::optional<Entry> PvpScoreTally::Find(const QString& nick, std::uint32_t heroId) {
  for (const Entry& entry : Entries())
    if (keyOf(entry) == std::pair(nick, heroId)) return entry;
  return {};
}

Entry PvpScoreTally::EntryOf(const Ref<CharacterEntity>& hero) {
  if (!hero) return {};
  const Ref<NetworkObject> shared = hero->object().Find<NetworkObject>();
  return Find(hero->Nickname(), shared ? shared->id : 0).value_or(Entry());
}

std::optional<Entry> PvpScoreTally::Mvp() {
  const auto merit = [](const Entry& entry) {
    const bool hasLeft = entry.heroId && !networkObjects->Find(entry.heroId);
    return std::tuple(hasLeft ? 0 : entry.kills, -entry.deaths, -std::int64_t(entry.heroId));
  };
  const auto best = std::ranges::max_element(Entries(), {}, merit);
  if (best == Entries().end() || std::get<0>(merit(*best)) < 1) return {};
  return *best;
}
