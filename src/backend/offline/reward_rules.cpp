#include "reward_rules.h"

#include "completion_rewards.h"
#include "game_instance.h"
#include "login_reward_rules.h"
#include "monetization_manager.h"
#include "pending_rewards.h"

RequestResult ClaimDailyReward(int dayIndex, const BattlePassItem& reward, ItemCreator itemCreator) {
  DailyRewardsData data = PlayerSave::GetDailyRewardsLocal();
  if (LoginRewardRules::ResetFinishedDailyCycle(data)) PlayerSave::SetDailyRewardsLocal(data);
  const RequestResult result = LoginRewardRules::CanClaimDaily(data, dayIndex);
  if (!result.Success) return result;
  if (!GrantReward(reward, itemCreator)) return RequestResult::Fail("2");
  LoginRewardRules::ApplyDailyClaim(dayIndex);
  return result;
}

RequestResult ClaimNewPlayerReward(int dayIndex, const BattlePassItem& reward, ItemCreator itemCreator) {
  const RequestResult result =
      LoginRewardRules::CanClaimNewPlayer(PlayerSave::GetNewPlayerRewardsLocal(), dayIndex);
  if (!result.Success) return result;
  if (!GrantReward(reward, itemCreator)) return RequestResult::Fail("2");
  LoginRewardRules::ApplyNewPlayerClaim(dayIndex);
  return result;
}

RequestResult RedeemCoupon(const QString& code) {
  const Asset<CouponItem> coupon = GameInstance::Singleton->GetCouponItemById(code);
  if (!coupon) return RequestResult::Fail("1");
  if (PlayerSave::IsCouponUsed(code)) return RequestResult::Fail("0");
  MonetizationManager::EarnUpToLimit(coupon->currencyRewardId, coupon->currencyAmount);
  PlayerSave::MarkCouponAsUsed(code);
  return RequestResult::Ok(coupon->currencyRewardId + "|" + QString::number(coupon->currencyAmount));
}

RequestResult ApplyMapRewards(const MapCompletionRewardData& data, ItemCreator itemCreator) {
  const RequestResult result = MapRewardClaimLocal().TryApply(data, itemCreator);
  if (result.Success) ClearPendingCompletionReward(data.mapId, data.pvpModeKey);
  return result;
}
