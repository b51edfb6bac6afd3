#include "reward_data.h"

namespace {

template <class T> Asset<T> First(const QList<Asset<T>>& list) {
  return list.isEmpty() ? Asset<T>() : list.front();
}

template <class T> QList<Asset<T>> OnlyFirst(const QList<Asset<T>>& list) { return list.mid(0, 1); }

}  // namespace

bool BattlePassItem::IsEmpty() const {
  switch (rewardType) {
    case RewardType::CharacterReward:
      return characterData.isEmpty();
    case RewardType::CurrencyReward:
      return !currencyReward.currency || currencyReward.amount < 1;
    case RewardType::IconReward:
      return !iconReward;
    case RewardType::FrameReward:
      return !frameReward;
    case RewardType::InventoryItemReward:
      return inventoryItems.isEmpty();
  }
  return true;
}

QString BattlePassItem::Fault() const {
  if (passId.isEmpty() || passId.contains(',')) return "passId can't be empty or have a comma";
  return IsEmpty() ? "its reward is missing" : "";
}

BattlePassItem RewardItem::AsPassItem(const QString& idPrefix) const {
  using PassRewardType = BattlePassItem::RewardType;
  static const QMap<RewardType, PassRewardType> types = {
      {RewardType::Currency, PassRewardType::CurrencyReward},
      {RewardType::InventoryItem, PassRewardType::InventoryItemReward},
      {RewardType::Icon, PassRewardType::IconReward},
      {RewardType::Frame, PassRewardType::FrameReward},
      {RewardType::Character, PassRewardType::CharacterReward}};
  return {.passId = idPrefix + rewardId,
          .itemTitle = title,
          .itemTitleTranslated = titleTranslated,
          .itemDescription = description,
          .itemDescriptionTranslated = descriptionTranslated,
          .itemIcon = icon,
          .rewardType = types[rewardType],
          .characterData = OnlyFirst(characterRewards),
          .currencyReward = {First(currencyRewards), amount},
          .iconReward = First(iconRewards),
          .frameReward = First(frameRewards),
          .inventoryItems = OnlyFirst(inventoryItems)};
}

QString RewardItem::Fault() const {
  if (rewardId.isEmpty()) return "it has no rewardId";
  const qsizetype maxCount = std::max({currencyRewards.size(), iconRewards.size(), frameRewards.size(),
                                       characterRewards.size(), inventoryItems.size()});
  return maxCount > 1 ? "a day can only have one reward" : AsPassItem("").Fault();
}
