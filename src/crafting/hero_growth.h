// The cost of a hero's next level in experience and currency, and whether the player can afford it. The player can
// also buy the level with pieces and gold: see `ProgressionAccount::TryLevelUp`.
#pragma once
#include <optional>

#include "character_data.h"

struct HeroLevelCost {
  int exp = 0, price = 0;
};

std::optional<HeroLevelCost> NextLevelCost(const CharacterData& hero, int level);  // no value at the highest level

bool CanLevelUpWithExpAndCurrency(const CharacterData& hero);
