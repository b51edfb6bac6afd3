#include "item_gm_entry.h"

#include <limits>

#include "game_instance.h"
#include "reward_tile.h"

namespace {

QString TextOrDefault(const QString& title, const QString& otherwise) {
  return title.trimmed().isEmpty() ? otherwise : title;
}

}  // namespace

QList<ItemGMEntry> AllGifts() {
  const GameInstance& data = *GameInstance::Singleton;
  QList<ItemGMEntry> all;
  const auto add = [&](const char* type, const QString& id, const QString& title, const RewardTile& tile,
                       bool canSetAmount) {
    all << ItemGMEntry{.giftIndex = int(all.size()),
                       .type = type,
                       .id = id,
                       .title = title,
                       .picture = tile.picture,
                       .rarity = tile.rarity,
                       .canSetAmount = canSetAmount};
  };
  for (const auto& coin : data.currencyData) add("Currency", coin->coinID, coin->coinID, TileOf(*coin, 1), true);
  for (const auto& icon : data.iconItems) add("Icon", icon->iconId, icon->iconId, TileOf(*icon), false);
  for (const auto& frame : data.frameItems) add("Frame", frame->frameId, frame->frameId, TileOf(*frame), false);
  for (const auto& hero : data.characterData) {
    const QString id = QString::number(hero->characterId);
    add("Character", id, TextOrDefault(hero->characterName, "Char " + id), TileOf(*hero), false);
  }
  for (const auto& item : data.inventoryItems)
    add("InventoryItem", item->itemId, TextOrDefault(item->title, item->itemId), TileOf(*item), true);
  return all;
}

int ToSeconds(const QString& amount, DurationType unit) {
  constexpr qint64 lengths[] = {1, 60, 60 * 60, 24 * 60 * 60, 30 * 24 * 60 * 60};
  const qint64 seconds = std::max(amount.toInt(), 1) * lengths[std::clamp(int(unit), 0, 4)];
  return int(std::min<qint64>(seconds, std::numeric_limits<int>::max()));
}
