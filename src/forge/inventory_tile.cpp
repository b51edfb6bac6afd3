#include "inventory_tile.h"

#include "popup_text.h"
#include "stat_gain.h"
#include "stat_icons.h"

namespace {

constexpr float negligible = .0001f;

QVariantList StatTexts(const CharacterData& hero, const CharacterStats& baseStats,
                       const CharacterStats& totalStats) {
  QVariantList figures;
  for (const StatType stat : AllStats()) {
    if (std::abs(baseStats[stat]) < negligible) continue;
    const float more = totalStats[stat] - baseStats[stat];
    figures << QVariant::fromValue(
        ItemStatText{IconFor(stat), StatLabel(stat), StatGainText(hero, stat, baseStats[stat]),
                     std::abs(more) < negligible ? "" : StatGainText(hero, stat, more)});
  }
  return figures;
}

}  // namespace

InventoryTile InventoryTileOf(const OwnedItem& item) {
  InventoryTile face;
  static_cast<ItemTileData&>(face) = TileOf(item);
  face.text = PopupText::Translate(item.design->descriptionTranslatedByLanguage, item.design->description);
  return face;
}

EquippedItem ToEquippedItem(const OwnedItem& item) { return {item.design, item.record->rarityTierId, item.level}; }

QVariantList StatTextsFor(const CharacterData& hero, const EquippedItem& item) {
  const CharacterStats all = StatGainsOf(item);
  return StatTexts(hero, all, all);
}

QVariantList StatTextsWithLevelGains(const CharacterData& hero, const EquippedItem& item) {
  return StatTexts(hero, StatGainsOf({item.item, item.rarityTierId, 0}), StatGainsOf(item));
}
