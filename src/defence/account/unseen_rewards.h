// Rewards that haven't been shown yet.
#pragma once
#include <deque>
#include <vector>

#include "chest_reward.h"
#include "per_game.h"

// A chest, or a reward without one, as `ChestOpenPanel` shows it.
struct PendingReward {
  QString heading, chest;
  ChestReward reward;
  QString openTitle = "";
};

inline const PerGame<std::vector<ChestReward>> wonChests;        // of won base defenses
inline const PerGame<std::deque<PendingReward>> pendingRewards;  // ChestOpenPanel shows these next
