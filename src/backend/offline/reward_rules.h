// What can be claimed once. `items` says who makes those that are given.
#pragma once
#include "granting.h"
#include "request_result.h"
#include "session_records.h"

// "1": it isn't its turn; "0": it's claimed, or another one was today; "2": there is nothing in it.
RequestResult ClaimDailyReward(int dayIndex, const BattlePassItem& reward, ItemSource items = ItemSource::Device);
RequestResult ClaimNewPlayerReward(int dayIndex, const BattlePassItem& reward,
                                   ItemSource items = ItemSource::Device);

RequestResult RedeemCoupon(const QString& code);  // "1": unknown; "0": used before; a success says "GO|1000"

// What a first win has brought. "map_not_found", "pvp_mode_not_found"; "0": claimed before.
RequestResult ApplyMapRewards(const MapCompletionRewardData& data, ItemSource items = ItemSource::Device);
