#include "item_face.h"

#include "language_manager.h"
#include "perk_card_labels.h"
#include "popup_text.h"
#include "stat_icons.h"
#include "ui_items_apply.h"

namespace {

constexpr float nothing = .0001f;

}  // namespace

ItemFace FaceOf(const OwnedItem& item) {
  ItemFace face;
  static_cast<ThingTile&>(face) = TileOf(item);
  face.text = PopupText::Translate(item.design->descriptionTranslatedByLanguage, item.design->description);
  return face;
}

WornItem WornAs(const OwnedItem& item) { return {item.design, item.record->rarityTierId, item.level}; }

QVariantList FiguresOf(const WornItem& item) {
  const bool isLast = item.level >= item.item->itemUpgrades.size();
  const CharacterStats now = GainsOf(item), next = GainsOf({item.item, item.rarityTierId, item.level + 1});
  QVariantList figures;
  for (const StatType stat : AllStats()) {
    if (std::abs(now[stat]) < nothing) continue;
    const QString gain = isLast ? "" : UIItemsApply::GainText(stat, next[stat] - now[stat]);
    figures << QVariant::fromValue(
        ItemFigure{IconFor(stat), PerkCardLabels::StatName(stat), UIItemsApply::GainText(stat, now[stat]), gain});
  }
  return figures;
}
