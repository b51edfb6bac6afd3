#include "hero_pvp_balance.h"

#include "pvp_sync.h"
#include "shipped_table.h"

namespace {

const QList<Asset<HeroPvpBalance>>& All() { return ShippedTable<HeroPvpBalance>("hero_odds"); }
const ReadAtStart oddsAtStart([] { All(); });

HeroPvpBalance BalanceOf(const CharacterEntity& hero) {
  for (const Asset<HeroPvpBalance>& one : All())
    if (hero.characterData && one->hero->characterId == hero.characterData->characterId) return *one;
  return {};
}

float StrengthInMode(const HeroPvpBalance& balance) {
  const Ref<PvpSync>& match = *PvpSync::Instance;
  if (!match || match->data->GetPlayersPerTeam() > 1) return balance.strength;
  return balance.strength * (match->data->GetTeamCount() > 2 ? balance.royale : balance.duel);
}

}  // namespace

QString HeroPvpBalance::Fault() const {
  return hero && std::min({strength, cover, duel, royale}) > 0 ? "" : "it has no hero, or a factor isn't above 0";
}

float HeroPvpBalance::DamageFactorAgainstNonHeroes(const Ref<GameObject>& attacker) {
  const Ref<CharacterEntity> hero = attacker ? attacker->Find<CharacterEntity>() : Ref<CharacterEntity>();
  return hero ? BalanceOf(*hero).strength : 1;
}

float HeroPvpBalance::DamageFactorBetween(const Ref<GameObject>& attacker, const CharacterEntity& victim) {
  const Ref<CharacterEntity> hero = attacker ? attacker->Find<CharacterEntity>() : Ref<CharacterEntity>();
  if (!hero) return 1;
  const HeroPvpBalance victimBalance = BalanceOf(victim);
  const bool isFar = FlatDistance(attacker->Position(), victim.object().Position()) > maxMeleeDistance;
  return StrengthInMode(BalanceOf(*hero)) / StrengthInMode(victimBalance) / (isFar ? victimBalance.cover : 1);
}
