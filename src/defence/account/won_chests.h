// The chests of a defence that was won: credited already, and not seen yet.
#pragma once
#include <vector>

#include "chest_reward.h"
#include "per_game.h"

inline const PerGame<std::vector<ChestReward>> wonChests;
