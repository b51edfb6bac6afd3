// How many bots wait for a match to begin, and when it can.
#pragma once
#include <algorithm>

#include "pvp_mode_data.h"

// At most as many as the mode allows, and never more than there are free places.
inline int ComputeDesiredQueuedBots(const PvpModeData& mode, int realPlayers, int capacity) {
  if (!mode.canAddBots || realPlayers < 1) return 0;
  return std::min(std::max(capacity - realPlayers, 0), std::max(mode.maxBots, 0));
}

// When it is full, or when no more bots will come.
inline bool ShouldStartWithCurrentPopulation(const PvpModeData& mode, int realPlayers, int queuedBots,
                                             int capacity) {
  if (realPlayers < 1 || capacity < 1) return false;
  const int wanted = ComputeDesiredQueuedBots(mode, realPlayers, capacity);
  return realPlayers + queuedBots >= capacity || (wanted > 0 && queuedBots >= wanted);
}
