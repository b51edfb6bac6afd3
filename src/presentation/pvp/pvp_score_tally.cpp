#include "pvp_score_tally.h"

#include "per_game.h"

namespace {

using Entry = PvpScoreTally::Entry;

const PerGame<QList<Entry>> entries;

Entry& Named(const QString& nick, const QString& icon) {
  const auto found = std::ranges::find(*entries, nick, &Entry::nick);
  Entry& entry = found != entries->end() ? *found : entries->emplace_back(Entry{nick});
  if (!icon.isEmpty()) entry.icon = icon;
  return entry;
}

}  // namespace

void PvpScoreTally::Reset() { entries->clear(); }
const QList<Entry>& PvpScoreTally::Entries() { return *entries; }

void PvpScoreTally::RecordKill(const QString& killerIcon, const QString& killerNick, const QString& victimIcon,
                               const QString& victimNick) {
  if (!killerNick.isEmpty() && killerNick != victimNick) ++Named(killerNick, killerIcon).kills;
  if (!victimNick.isEmpty()) ++Named(victimNick, victimIcon).deaths;
}

std::optional<Entry> PvpScoreTally::Find(const QString& nick) {
  for (const Entry& entry : Entries())
    if (entry.nick == nick) return entry;
  return {};
}

std::optional<Entry> PvpScoreTally::Mvp() {
  const auto merit = [](const Entry& entry) { return std::pair(entry.kills, -entry.deaths); };
  const auto best = std::ranges::max_element(Entries(), {}, merit);
  if (best == Entries().end() || best->kills < 1) return {};
  return *best;
}
