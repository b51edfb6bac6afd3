#include "completion_rewards.h"

#include "game_instance.h"
#include "reward_manager_popup.h"
#include "special_reward.h"

Asset<PvpModeData> PvpModeOf(const QString& rewardKey) {
  const qsizetype number = rewardKey.indexOf('#');
  return GameInstance::Singleton->GetPvpModeByKey(number > 0 ? rewardKey.first(number) : rewardKey);
}

std::optional<CompletionRewards> TryResolveCompletionRewards(const MapCompletionRewardData& data) {
  if (const Asset<PvpModeData> mode = PvpModeOf(data.pvpModeKey); mode && data.mapId < 1)
    return CompletionRewards{mode->WinMapRewards, SpecialRewardOf(*mode)};
  const Asset<MapInfoData> map = GameInstance::Singleton->GetMapInfoDataById(data.mapId);
  if (data.mapId < 1 || !map) return {};
  return CompletionRewards{map->WinMapRewards, SpecialRewardOf(*map)};
}

RequestResult MapRewardClaimLocal::TryApply(const MapCompletionRewardData& data, ItemSource itemSource) {
  const std::optional<CompletionRewards> won = TryResolveCompletionRewards(data);
  if (!won) return RequestResult::Fail(data.mapId > 0 ? "map_not_found" : "pvp_mode_not_found");
  const RewardManagerPopup& pending = *RewardManagerPopup::Singleton;
  const bool isClaimed = data.mapId > 0 ? RewardManagerPopup::HasLocalMapClaimed(data.mapId)
                                        : !pending.GetLocalUnclaimedPvpRewards().contains(data.pvpModeKey);
  if (isClaimed) return RequestResult::Fail("0");
  claimed = data;
  int accountExp = 0, characterExp = 0, masteryExp = 0;
  for (const MapRewards& reward : won->rewards) {
    if (reward.currency) currencies.Earn(reward.currency->coinID, reward.amount);
    accountExp += std::max(reward.accountExp, 0);
    characterExp += std::max(reward.characterExp, 0);
    masteryExp += std::max(reward.characterMasteryAmount, 0);
  }
  experience.AddAccount(accountExp);
  experience.AddCharacter(data.characterId, characterExp);
  experience.AddMastery(data.characterId, masteryExp);
  unlocks = LocalGrant();
  GrantReward(won->special, itemSource);
  unlocks.Capture();
  RewardManagerPopup::Singleton->MarkClaimed(data.mapId, data.pvpModeKey);
  return RequestResult::Ok();
}

void MapRewardClaimLocal::Undo(bool keepClaimed) const {
  currencies.Undo();
  experience.Undo();
  unlocks.Undo();
  if (!keepClaimed) RewardManagerPopup::Singleton->RestorePending(claimed.mapId, claimed.pvpModeKey);
}
