// The harvest pass: which of its tiers can be claimed, and the way to claim them. The tier at place i opens with
// level i + 1; a paid one also wants the premium pass.
#pragma once
#include "request_result.h"
#include "reward_data.h"
#include "task.h"

class BattlePassManager {
 public:
  using Tier = Asset<BattlePassItem>;

  static inline const QString ReasonInvalid = "0", ReasonAlreadyClaimed = "1", ReasonLevelLocked = "level_locked",
                              ReasonPremiumRequired = "premium_required";

  static int GetRequiredLevel(const Tier& tier);  // -1: it isn't one of the pass
  static QString WhyNot(const Tier& tier);        // one of these; none: it can be claimed
  static bool CanClaim(const Tier& tier) { return WhyNot(tier).isEmpty(); }
  static QList<Tier> GetClaimableRewards();

  static Task<RequestResult> ClaimRewardAsync(Tier tier);
  static Task<QList<Tier>> ClaimAllAsync();      // those that were ready when it began; says which came
  static Task<QString> TryUnlockPremiumAsync();  // why not, as players read it
};
