#include "hero_growth.h"

#include "monetization_manager.h"
#include "player_save.h"

std::optional<NextLevel> NextLevelOf(const CharacterData& hero, int level) {
  const bool isThere = level >= 0 && level < hero.maxLevel && level < hero.expPerLevel.size() &&
                       level < hero.upgradeCostPerLevel.size();
  if (!isThere) return {};
  return NextLevel{hero.expPerLevel[level], hero.upgradeCostPerLevel[level]};
}

bool CanLevelUp(const CharacterData& hero) {
  const auto next = NextLevelOf(hero, PlayerSave::GetCharacterLevel(hero.characterId));
  return next && PlayerSave::GetCharacterCurrentExp(hero.characterId) >= next->exp &&
         MonetizationManager::GetCurrency(hero.currencyId) >= next->price;
}

bool CanUpgrade(const CharacterData& hero, const StatUpgrade& upgrade) {
  const int level = PlayerSave::GetCharacterUpgradeLevel(hero.characterId, upgrade.statType);
  return level < upgrade.upgradeMaxLevel && level < upgrade.upgradeCosts.size() &&
         MonetizationManager::GetCurrency(upgrade.currencyTag) >= upgrade.upgradeCosts[level];
}

bool CanImprove(const CharacterData& hero) {
  return CanLevelUp(hero) || std::ranges::any_of(hero.statUpgrades, [&](const StatUpgrade& upgrade) {
           return CanUpgrade(hero, upgrade);
         });
}
