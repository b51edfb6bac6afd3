#include "reward_tile.h"

#include "coins.h"
#include "currency_names.h"
#include "game_instance.h"
#include "language_manager.h"
#include "popup_text.h"
#include "portraits.h"
#include "short_amount.h"

using PopupText::Translate;

namespace {

constexpr int cosmeticRarity = int(Rarity::Rare);  // icons and frames have no rarity of their own

QString CountText(qsizetype count) { return count > 1 ? FillPattern("x{0}", {int(count)}) : QString(); }

RewardTile WithCount(RewardTile tile, qsizetype count) {
  tile.amount = count > 1 ? int(count) : 0;
  tile.count = CountText(count);
  return tile;
}

Asset<Currency> CurrencyOf(const RewardTile& tile) {
  for (const Asset<Currency>& currency : GameInstance::Singleton->currencyData)
    if (currency->icon.name == tile.picture) return currency;
  return {};
}

}  // namespace

RewardTile ContentTileOf(const BattlePassItem& reward) {
  using Type = BattlePassItem::RewardType;
  const auto& heroes = reward.characterData;
  const auto& items = reward.inventoryItems;
  switch (reward.rewardType) {
    case Type::CharacterReward:
      if (!heroes.isEmpty() && heroes[0]) return WithCount(TileOf(*heroes[0]), heroes.size());
      break;
    case Type::CurrencyReward:
      if (reward.currencyReward.currency)
        return TileOf(*reward.currencyReward.currency, reward.currencyReward.amount);
      break;
    case Type::IconReward:
      if (reward.iconReward) return TileOf(*reward.iconReward);
      break;
    case Type::FrameReward:
      if (reward.frameReward) return TileOf(*reward.frameReward);
      break;
    case Type::InventoryItemReward:
      if (!items.isEmpty() && items[0]) return WithCount(TileOf(*items[0]), items.size());
      break;
  }
  return {};
}

RewardTile TileOf(const CharacterData& hero) {
  return {.picture = "figures/" + PortraitFigureOf(hero.characterModel),
          .name = Translate(hero.characterNameTranslated, hero.characterName),
          .rarity = int(hero.characterRarity)};
}

RewardTile TileOf(const InventoryItem& item) {
  return {.picture = item.itemIcon.name, .name = item.GetDisplayTitle(), .rarity = int(item.rarity)};
}

RewardTile TileOf(const IconItem& icon) {
  return {.picture = icon.icon.name,
          .name = Translate(icon.iconNameTranslated, icon.iconName),
          .rarity = cosmeticRarity};
}

RewardTile TileOf(const FrameItem& frame) {
  return {.picture = frame.icon.name,
          .name = Translate(frame.frameNameTranslated, frame.frameName),
          .rarity = cosmeticRarity};
}

RewardTile TileOf(const Currency& currency, int amount) {
  const Rarity rarity = currency.coinID == coins::Gold ? Rarity::Uncommon : Rarity::Rare;
  return {.picture = currency.icon.name,
          .name = CurrencyNameFor(amount, currency),
          .amount = amount,
          .count = ShortAmount(amount),
          .rarity = int(rarity)};
}

RewardTile TileOf(const BattlePassItem& reward) {
  RewardTile tile = ContentTileOf(reward);
  if (reward.itemIcon) tile.picture = reward.itemIcon.name;
  const QString title = reward.GetTranslatedTitle(CurrentLanguage());
  if (!title.isEmpty()) tile.name = title;
  return tile;
}

QList<RewardTile> MergedTiles(const QList<RewardTile>& tiles) {
  QList<RewardTile> sums;
  for (const RewardTile& tile : tiles) {
    const auto same = std::ranges::find_if(sums, [&](const RewardTile& one) {
      return one.picture == tile.picture && one.rarity == tile.rarity &&
             (one.name == tile.name || CurrencyOf(one));
    });
    if (same == sums.end()) {
      sums << tile;
      continue;
    }
    const qint64 sum = qint64(std::max(same->amount, 1)) + std::max(tile.amount, 1);
    same->amount = int(std::min<qint64>(sum, std::numeric_limits<int>::max()));
    const bool isCurrency = !same->count.isEmpty() && !same->count.startsWith('x');  // also true for experience
    same->count = isCurrency ? ShortAmount(same->amount) : CountText(same->amount);
    if (const Asset<Currency> currency = CurrencyOf(*same)) same->name = CurrencyNameFor(same->amount, *currency);
  }
  return sums;
}
