// What is in a chest, as the moment of a gain shows it: pieces first, then money, then equipment.
#pragma once
#include "chest_reward.h"
#include "reward_tile.h"

QList<RewardTile> TilesOf(const ChestReward& chest);
RewardTile TileOf(const PieceReward& pieces);

// The colour of its frame. Among pieces an epic one is rarer than a legendary one; the colours keep their names.
Rarity FrameOf(PieceRarity rarity);
