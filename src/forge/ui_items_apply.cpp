#include "ui_items_apply.h"

#include "game_instance.h"
#include "hero_stats.h"
#include "language_manager.h"
#include "perk_card_labels.h"
#include "stat_icons.h"

namespace {

using UIItemsApply::runeCategoryFilter;

bool IsRune(const OwnedItem& one) { return one.design && one.design->category == runeCategoryFilter; }

int RarityOf(const OwnedItem& one) { return int(one.tier ? one.tier->legacyRarity : one.design->rarity); }

// By which better things come first.
auto RankOf(const OwnedItem& one) { return std::pair(one.tier ? one.tier->order : RarityOf(one), one.level); }

QString HintOf(const QString& slotName) {
  const auto& items = GameInstance::Singleton->inventoryItems;
  const auto one = std::ranges::find_if(items, [&](const auto& item) { return item->slot == slotName; });
  return one == items.end() ? "icon/egg" : (*one)->itemIcon.name;
}

QList<ItemGain> LinesOf(const CharacterStats& gains) {
  constexpr float nothing = .0001f;
  QList<ItemGain> lines;
  for (const StatType stat : AllStats()) {
    if (std::abs(gains[stat]) > nothing) lines.append({IconFor(stat), UIItemsApply::GainText(stat, gains[stat])});
  }
  return lines;
}

}  // namespace

QString UIItemsApply::GainText(StatType stat, float gain) {
  const bool isTime = stat == StatType::AttackSpeed;
  const QString value = PerkCardLabels::FormatStatValue(stat, std::abs(gain)) + (isTime ? "s" : "");
  return (gain < 0 != isTime ? "-" : "+") + value;
}

QString UIItemsApply::GetSlotDisplayName(const QString& slotId) { return Tr(slotId); }

QList<ItemSlotEntry> UIItemsApply::SlotsFor(const CharacterData& hero, const QList<OwnedItem>& owned) {
  const bool hasRune = std::ranges::any_of(owned, IsRune);
  QList<ItemSlotEntry> places;
  for (const QString& name : hasRune ? hero.itemSlots + hero.runeSlots : hero.itemSlots) {
    ItemSlotEntry& place = places.emplaceBack(
        ItemSlotEntry{.slotName = name, .title = GetSlotDisplayName(name), .hint = HintOf(name)});
    const HeroSlot here{hero.characterId, name};
    const auto worn = std::ranges::find(owned, std::optional(here), &OwnedItem::worn);
    if (worn == owned.end() || !worn->design) continue;
    place.picture = worn->design->itemIcon.name;
    place.rarity = RarityOf(*worn);
    place.level = worn->level;
  }
  return places;
}

QList<ItemApplyEntry> UIItemsApply::ItemsFor(const CharacterData& hero, const QString& slotName,
                                             const QList<OwnedItem>& owned) {
  const bool isForRunes = hero.runeSlots.contains(slotName);
  QList<OwnedItem> fitting = owned;
  fitting.removeIf([&](const OwnedItem& one) {
    return !one.design || one.design->slot != slotName || IsRune(one) != isForRunes ||
           (one.worn && one.worn->characterId != hero.characterId);
  });
  std::ranges::stable_sort(fitting, std::greater(), RankOf);

  QList<ItemApplyEntry> entries;
  for (const OwnedItem& one : fitting)
    entries.append({.uniqueItemGuid = one.Guid(),
                    .title = one.design->GetDisplayTitle(),
                    .gains = LinesOf(GainsOf({one.design, one.record->rarityTierId, one.level})),
                    .picture = one.design->itemIcon.name,
                    .rarity = RarityOf(one),
                    .level = one.level,
                    .isEquipped = one.worn.has_value()});
  return entries;
}
