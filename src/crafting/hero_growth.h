// What makes a hero better for good, and whether the player can have it now.
#pragma once
#include <optional>

#include "character_data.h"

struct NextLevel {
  int exp = 0, price = 0;
};

std::optional<NextLevel> NextLevelOf(const CharacterData& hero, int level);  // none: it is the last one

// Of the player's own hero, with what the player has.
bool CanLevelUp(const CharacterData& hero);
bool CanUpgrade(const CharacterData& hero, const StatUpgrade& upgrade);
bool CanImprove(const CharacterData& hero);  // in any of these ways
