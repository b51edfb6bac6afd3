#include "reward_tile.h"

#include "language_manager.h"
#include "popup_text.h"
#include "short_amount.h"

using PopupText::Translate;

namespace {

constexpr int goodThing = int(Rarity::Rare);  // icons and frames have no rarity of their own

QString Times(qsizetype count) { return count > 1 ? Fill("x{0}", {int(count)}) : QString(); }

RewardTile ThingOf(const BattlePassItem& reward) {
  using Type = BattlePassItem::RewardType;
  const auto& heroes = reward.characterData;
  const auto& items = reward.inventoryItems;
  switch (reward.rewardType) {
    case Type::CharacterReward:
      if (heroes.isEmpty() || !heroes[0]) break;
      return {.picture = heroes[0]->icon.name,
              .name = Translate(heroes[0]->characterNameTranslated, heroes[0]->characterName),
              .count = Times(heroes.size()),
              .rarity = int(heroes[0]->characterRarity)};
    case Type::CurrencyReward:
      if (!reward.currencyReward.currency) break;
      return TileOf(*reward.currencyReward.currency, reward.currencyReward.amount);
    case Type::IconReward:
      if (const auto& icon = reward.iconReward)
        return {.picture = icon->icon.name,
                .name = Translate(icon->iconNameTranslated, icon->iconName),
                .rarity = goodThing};
      break;
    case Type::FrameReward:
      if (const auto& frame = reward.frameReward)
        return {.picture = frame->icon.name,
                .name = Translate(frame->frameNameTranslated, frame->frameName),
                .rarity = goodThing};
      break;
    case Type::InventoryItemReward:
      if (items.isEmpty() || !items[0]) break;
      return {.picture = items[0]->itemIcon.name,
              .name = items[0]->GetDisplayTitle(),
              .count = Times(items.size()),
              .rarity = int(items[0]->rarity)};
  }
  return {};
}

}  // namespace

RewardTile TileOf(const Currency& currency, int amount) {
  const Rarity rarity = currency.coinID == "GO" ? Rarity::Uncommon : Rarity::Rare;
  return {.picture = currency.icon.name,
          .name = currency.GetDisplayName(),
          .amount = amount,
          .count = ShortAmount(amount),
          .rarity = int(rarity)};
}

RewardTile TileOf(const BattlePassItem& reward) {
  RewardTile tile = ThingOf(reward);
  if (reward.itemIcon) tile.picture = reward.itemIcon.name;
  const QString title = reward.GetTranslatedTitle(CurrentLanguage());
  if (!title.isEmpty()) tile.name = title;
  return tile;
}

QList<RewardTile> AddedUp(const QList<RewardTile>& tiles) {
  QList<RewardTile> sums;
  for (const RewardTile& tile : tiles) {
    const auto same = std::ranges::find_if(sums, [&](const RewardTile& one) {
      return one.picture == tile.picture && one.name == tile.name && one.rarity == tile.rarity;
    });
    if (same == sums.end()) {
      sums << tile;
      continue;
    }
    same->amount = std::max(same->amount, 1) + std::max(tile.amount, 1);
    same->count = ShortAmount(same->amount);
  }
  return sums;
}
