#include "completion_rewards.h"

#include "game_instance.h"
#include "non_currency_reward.h"
#include "reward_manager_popup.h"

Asset<PvpModeData> PvpModeOf(const QString& matchKey) {
  const qsizetype number = matchKey.indexOf('#');
  return GameInstance::Singleton->GetPvpModeByKey(number > 0 ? matchKey.first(number) : matchKey);
}

std::optional<CompletionRewards> TryResolveCompletionRewards(const MapCompletionRewardData& win) {
  if (const Asset<PvpModeData> mode = PvpModeOf(win.pvpModeKey); mode && win.mapId < 1)
    return CompletionRewards{mode->WinMapRewards, NonCurrencyRewardOf(*mode)};
  const Asset<MapInfoData> map = GameInstance::Singleton->GetMapInfoDataById(win.mapId);
  if (win.mapId < 1 || !map) return {};
  return CompletionRewards{map->WinMapRewards, NonCurrencyRewardOf(*map)};
}

RequestResult MapRewardClaimLocal::TryApply(const MapCompletionRewardData& data, ItemCreator itemCreator) {
  const std::optional<CompletionRewards> completion = TryResolveCompletionRewards(data);
  if (!completion) return RequestResult::Fail(data.mapId > 0 ? "map_not_found" : "pvp_mode_not_found");
  const RewardManagerPopup& pending = *RewardManagerPopup::Singleton;
  const bool isClaimed = data.mapId > 0 ? RewardManagerPopup::HasLocalMapClaimed(data.mapId)
                                        : !pending.GetLocalUnclaimedPvpRewards().contains(data.pvpModeKey);
  if (isClaimed) return RequestResult::Fail("0");
  claimed = data;
  int accountExp = 0, characterExp = 0, masteryExp = 0;
  for (const MapRewards& reward : completion->rewards) {
    if (reward.currency) currencies.Earn(reward.currency->coinID, reward.amount);
    accountExp += std::max(reward.accountExp, 0);
    characterExp += std::max(reward.characterExp, 0);
    masteryExp += std::max(reward.characterMasteryAmount, 0);
  }
  experience.AddAccount(accountExp);
  experience.AddCharacter(data.characterId, characterExp);
  experience.AddMastery(data.characterId, masteryExp);
  unlocks = LocalGrant();
  GrantReward(completion->special, itemCreator);
  unlocks.Capture();
  RewardManagerPopup::Singleton->MarkMapOrMatchClaimed(data.mapId, data.pvpModeKey);
  return RequestResult::Ok();
}

void MapRewardClaimLocal::Undo(bool keepClaimed) const {
  currencies.Undo();
  experience.Undo();
  unlocks.Undo();
  if (!keepClaimed) RewardManagerPopup::Singleton->RestorePending(claimed.mapId, claimed.pvpModeKey);
}
