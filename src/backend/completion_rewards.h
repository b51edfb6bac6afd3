// What a first win on a map brings, and each in a match against others.
#pragma once
#include "granting.h"
#include "local_grant.h"
#include "pvp_mode_data.h"
#include "request_result.h"
#include "session_records.h"

struct CompletionRewards {
  QList<MapRewards> rewards;
  BattlePassItem special;  // empty where there is none
};

// Which match it was: each victory waits under a key of its own, "duel#3".
Asset<PvpModeData> MatchOf(const QString& rewardKey);

// None where nobody knows the map, or the match.
std::optional<CompletionRewards> TryResolveCompletionRewards(const MapCompletionRewardData& data);

// Claims them, and can take the claim back.
class MapRewardClaimLocal {
 public:
  // "map_not_found" or "pvp_mode_not_found"; "0": claimed before, or never won.
  RequestResult TryApply(const MapCompletionRewardData& data, ItemSource items);

  void Undo(bool keepClaimed) const;  // else it can be claimed again

 private:
  MapCompletionRewardData claimed;
  LocalCurrencyGrant currencies;
  LocalExpGrant experience;
  LocalGrant things;
};
