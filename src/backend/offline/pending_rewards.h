// The stored list of rewards that wait to be claimed: one entry for each map or match, such as "map:3:12" for map
// 3 and hero 12.
#pragma once
#include "reward_records.h"

void MarkPendingCompletionReward(int mapId, const QString& pvpModeKey,
                                 int characterId);  // instead of an earlier one
void ClearPendingCompletionReward(int mapId, const QString& pvpModeKey);
PendingCompletionRewardsResponse GetPendingCompletionRewards();
