#include "pvp_balance.h"

#include "pvp_sync.h"
#include "shipped_table.h"

namespace {

const QList<Asset<PvpBalance>>& All() { return ShippedTable<PvpBalance>("hero_odds"); }
const ReadAtStart oddsAtStart([] { All(); });

PvpBalance BalanceOf(const CharacterEntity& hero) {
  for (const Asset<PvpBalance>& one : All())
    if (hero.characterData && one->hero->characterId == hero.characterData->characterId) return *one;
  return {};
}

float StrengthInMode(const PvpBalance& balance) {
  const Ref<PvpSync>& match = *PvpSync::Instance;
  if (!match || match->data->GetPlayersPerTeam() > 1) return balance.strength;
  return balance.strength * (match->data->GetTeamCount() > 2 ? balance.royale : balance.duel);
}

}  // namespace

QString PvpBalance::Fault() const {
  return hero && std::min({strength, cover, duel, royale}) > 0 ? ""
                                                               : "it has no hero, or nothing to stand up with";
}

float PvpBalance::DamageFactorOf(const Ref<GameObject>& attacker) {
  const Ref<CharacterEntity> hero = attacker ? attacker->Find<CharacterEntity>() : Ref<CharacterEntity>();
  return hero ? BalanceOf(*hero).strength : 1;
}

float PvpBalance::DamageFactorBetween(const Ref<GameObject>& attacker, const CharacterEntity& victim) {
  const Ref<CharacterEntity> hero = attacker ? attacker->Find<CharacterEntity>() : Ref<CharacterEntity>();
  if (!hero) return 1;
  const PvpBalance victimBalance = BalanceOf(victim);
  const bool isFar = FlatDistance(attacker->Position(), victim.object().Position()) > maxMeleeDistance;
  return StrengthInMode(BalanceOf(*hero)) / StrengthInMode(victimBalance) / (isFar ? victimBalance.cover : 1);
}
