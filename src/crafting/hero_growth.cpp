#include "hero_growth.h"

#include "monetization_manager.h"
#include "player_save.h"

std::optional<HeroLevelCost> NextLevelCost(const CharacterData& hero, int level) {
  const bool hasNextLevel = level >= 0 && level < hero.maxLevel && level < hero.expPerLevel.size() &&
                            level < hero.upgradeCostPerLevel.size();
  if (!hasNextLevel) return {};
  return HeroLevelCost{hero.expPerLevel[level], hero.upgradeCostPerLevel[level]};
}

bool CanLevelUpWithExpAndCurrency(const CharacterData& hero) {
  const auto next = NextLevelCost(hero, PlayerSave::GetCharacterLevel(hero.characterId));
  return next && PlayerSave::GetCharacterCurrentExp(hero.characterId) >= next->exp &&
         MonetizationManager::GetCurrency(hero.currencyId) >= next->price;
}
