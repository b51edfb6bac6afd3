#include "non_currency_reward.h"

#include "quest_data.h"

namespace {

using PassRewardType = BattlePassItem::RewardType;

// Makes the reward of a map, match or quest, which all have the same field names. `type` selects the field.
BattlePassItem NonCurrencyReward(const auto& source, const QString& id, PassRewardType type) {
  BattlePassItem reward;
  reward.passId = id;
  reward.rewardType = type;
  reward.characterData = {source.characterData};
  reward.iconReward = source.iconItem;
  reward.frameReward = source.frameItem;
  reward.inventoryItems = {source.inventoryItem};
  return reward;
}

const QMap<MapRewardType, PassRewardType> types = {
    {MapRewardType::Icon, PassRewardType::IconReward},
    {MapRewardType::Frame, PassRewardType::FrameReward},
    {MapRewardType::Character, PassRewardType::CharacterReward},
    {MapRewardType::InventoryItem, PassRewardType::InventoryItemReward}};

}  // namespace

BattlePassItem NonCurrencyRewardOf(const MapInfoData& map) {
  if (!types.contains(map.rewardType)) return {};
  BattlePassItem reward = NonCurrencyReward(map, "Reward_" + QString::number(map.mapId), types[map.rewardType]);
  reward.itemTitle = map.mapName;
  reward.itemTitleTranslated = map.mapNameTranslated;
  reward.itemDescription = map.mapDescription;
  reward.itemDescriptionTranslated = map.mapDescriptionTranslated;
  reward.itemIcon = map.mapPreviewImage;
  return reward;
}

BattlePassItem NonCurrencyRewardOf(const PvpModeData& mode) {
  if (!types.contains(mode.rewardType)) return {};
  BattlePassItem reward = NonCurrencyReward(mode, "Reward_pvp_" + mode.GetModeKey(), types[mode.rewardType]);
  reward.itemTitle = mode.battleName;
  reward.itemTitleTranslated = mode.battleNameTranslated;
  reward.itemIcon = mode.iconPreview;
  return reward;
}

BattlePassItem NonCurrencyRewardOf(const QuestItem& quest) {
  static const QMap<QuestReward, PassRewardType> types = {
      {QuestReward::CharacterReward, PassRewardType::CharacterReward},
      {QuestReward::IconReward, PassRewardType::IconReward},
      {QuestReward::FrameReward, PassRewardType::FrameReward},
      {QuestReward::ItemReward, PassRewardType::InventoryItemReward}};
  if (!types.contains(quest.questReward)) return {};
  BattlePassItem reward =
      NonCurrencyReward(quest, "Quest_" + QString::number(quest.questId), types[quest.questReward]);
  reward.itemTitle = quest.title;
  reward.itemTitleTranslated = quest.titleTranslated;
  reward.itemIcon = quest.icon;
  return reward;
}
