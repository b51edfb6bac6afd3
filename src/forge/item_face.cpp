#include "item_face.h"

#include "language_manager.h"
#include "perk_card_labels.h"
#include "popup_text.h"
#include "stat_icons.h"

namespace {

constexpr float nothing = .0001f;

QString Signed(StatType stat, float gain) {
  return (gain < 0 ? "-" : "+") + PerkCardLabels::FormatStatValue(stat, std::abs(gain));
}

}  // namespace

ItemFace FaceOf(const OwnedItem& item) {
  const InventoryItem& design = *item.design;
  return {.id = item.Guid(),
          .name = design.GetDisplayTitle(),
          .text = PopupText::Translate(design.descriptionTranslatedByLanguage, design.description),
          .picture = design.itemIcon.name,
          .rarity = int(item.tier ? item.tier->legacyRarity : design.rarity),
          .rank = item.tier ? item.tier->GetDisplayName() : QString(),
          .level = item.level,
          .worn = item.worn.has_value()};
}

WornItem WornAs(const OwnedItem& item) { return {item.design, item.record->rarityTierId, item.level}; }

QVariantList FiguresOf(const WornItem& item) {
  const bool isLast = item.level >= item.item->itemUpgrades.size();
  const CharacterStats now = GainsOf(item), next = GainsOf({item.item, item.rarityTierId, item.level + 1});
  QVariantList figures;
  for (const StatType stat : AllStats()) {
    if (std::abs(now[stat]) < nothing) continue;
    const QString gain = isLast ? "" : Signed(stat, next[stat] - now[stat]);
    figures << QVariant::fromValue(
        ItemFigure{IconFor(stat), PerkCardLabels::StatName(stat), Signed(stat, now[stat]), gain});
  }
  return figures;
}
