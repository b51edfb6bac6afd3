#include "inventory_tile.h"

#include "popup_text.h"
#include "stat_gain.h"
#include "stat_icons.h"

namespace {

constexpr float negligible = .0001f;

QVariantList StatTexts(const CharacterData& hero, const CharacterStats& baseStats,
                       const CharacterStats& totalStats) {
  QVariantList texts;
  for (const StatType stat : AllStats()) {
    if (std::abs(baseStats[stat]) < negligible) continue;
    const float levelGain = totalStats[stat] - baseStats[stat];
    texts << QVariant::fromValue(
        ItemStatText{IconFor(stat), StatLabel(stat), StatGainText(hero, stat, baseStats[stat]),
                     std::abs(levelGain) < negligible ? "" : StatGainText(hero, stat, levelGain)});
  }
  return texts;
}

}  // namespace

InventoryTile InventoryTileOf(const OwnedItem& item) {
  InventoryTile tile;
  static_cast<ItemTileData&>(tile) = TileOf(item);
  tile.text = PopupText::Translate(item.design->descriptionTranslatedByLanguage, item.design->description);
  return tile;
}

LeveledItem ToLeveledItem(const OwnedItem& item) { return {item.design, item.record->rarityTierId, item.level}; }

QVariantList StatTextsFor(const CharacterData& hero, const LeveledItem& item) {
  const CharacterStats gains = StatAmountsOf(item);
  return StatTexts(hero, gains, gains);
}

QVariantList StatTextsForBaseAndLevels(const CharacterData& hero, const LeveledItem& item) {
  return StatTexts(hero, StatAmountsOf({item.item, item.rarityTierId, 0}), StatAmountsOf(item));
}
