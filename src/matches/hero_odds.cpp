#include "hero_odds.h"

#include "pvp_sync.h"
#include "shipped_table.h"

namespace {

const QList<Asset<HeroOdds>>& All() { return ShippedTable<HeroOdds>("hero_odds"); }
const ReadAtStart oddsAtStart([] { All(); });

HeroOdds Of(const CharacterEntity& hero) {
  for (const Asset<HeroOdds>& one : All())
    if (hero.characterData && one->hero->characterId == hero.characterData->characterId) return *one;
  return {};
}

float Strength(const HeroOdds& odds) {
  const Ref<PvpSync>& hub = *PvpSync::Instance;
  if (!hub || hub->data->GetPlayersPerTeam() > 1) return odds.strength;
  return odds.strength * (hub->data->GetTeamCount() > 2 ? odds.royale : odds.duel);
}

}  // namespace

QString HeroOdds::Fault() const {
  return hero && std::min({strength, cover, duel, royale}) > 0 ? ""
                                                               : "it has no hero, or nothing to stand up with";
}

float HeroOdds::StrengthOf(const Ref<GameObject>& attacker) {
  const Ref<CharacterEntity> hero = attacker ? attacker->Find<CharacterEntity>() : Ref<CharacterEntity>();
  return hero ? Of(*hero).strength : 1;
}

float HeroOdds::Between(const Ref<GameObject>& attacker, const CharacterEntity& victim) {
  const Ref<CharacterEntity> by = attacker ? attacker->Find<CharacterEntity>() : Ref<CharacterEntity>();
  if (!by) return 1;
  const HeroOdds own = Of(victim);
  const bool isFar = FlatDistance(attacker->Position(), victim.object().Position()) > swordsReach;
  return Strength(Of(*by)) / Strength(own) / (isFar ? own.cover : 1);
}
