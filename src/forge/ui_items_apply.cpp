#include "ui_items_apply.h"

#include "game_instance.h"
#include "hero_stats.h"
#include "language_manager.h"
#include "perk_card_labels.h"
#include "player_save.h"
#include "portraits.h"
#include "rarity_ladder_data.h"

namespace {

struct Thing {
  QString guid;
  WornItem worn;

  Asset<RarityTierData> Tier() const {
    return RarityLadderData::Singleton->ResolveTier(worn.rarityTierId, worn.item->rarity);
  }
  int Rarity() const { return int(Tier() ? Tier()->legacyRarity : worn.item->rarity); }
  // By which better things come first.
  auto Rank() const { return std::pair(Tier() ? Tier()->order : Rarity(), worn.level); }
};

QList<Thing> ThingsOfPlayer() {
  QList<Thing> things;
  for (const auto& one : PlayerSave::GetInventoryItems()) {
    if (const auto item = GameInstance::Singleton->GetInventoryItemById(one->itemId))
      things.append(
          {one->uniqueItemGuid, {item, one->rarityTierId, PlayerSave::GetItemUpgradeLevel(one->uniqueItemGuid)}});
  }
  return things;
}

bool IsRune(const InventoryItem& item) { return item.category == UIItemsApply::runeCategoryFilter; }

QString HintOf(const QString& slotName) {
  const auto& items = GameInstance::Singleton->inventoryItems;
  const auto one = std::ranges::find_if(items, [&](const auto& item) { return item->slot == slotName; });
  return one == items.end() ? "egg" : IconOf((*one)->itemIcon);
}

QString TextOf(const CharacterStats& gains) {
  constexpr float nothing = .0001f;
  QStringList parts;
  for (const StatType stat : AllStats()) {
    const QString value = PerkCardLabels::FormatStatValue(stat, std::abs(gains[stat]));
    const bool isLess = gains[stat] < 0;
    if (std::abs(gains[stat]) > nothing) parts << PerkCardLabels::StatName(stat) + (isLess ? " -" : " +") + value;
  }
  return parts.join(" · ");
}

QSet<QString> WornByOthers(const CharacterData& hero, const QString& slotName) {
  QSet<QString> guids;
  for (const auto& other : GameInstance::Singleton->characterData) {
    if (other->characterId != hero.characterId)
      guids.insert(PlayerSave::GetCharacterSlotItem(other->characterId, slotName));
  }
  return guids;
}

}  // namespace

QString UIItemsApply::GetSlotDisplayName(const QString& slotId) { return Tr(slotId); }

QList<ItemSlotEntry> UIItemsApply::SlotsFor(const CharacterData& hero) {
  const QList<Thing> things = ThingsOfPlayer();
  const bool hasRune = std::ranges::any_of(things, [](const Thing& one) { return IsRune(*one.worn.item); });
  QList<ItemSlotEntry> places;
  for (const QString& name : hasRune ? hero.itemSlots + hero.runeSlots : hero.itemSlots) {
    ItemSlotEntry& slot = places.emplaceBack(
        ItemSlotEntry{.slotName = name, .title = GetSlotDisplayName(name), .hint = HintOf(name)});
    const QString guid = PlayerSave::GetCharacterSlotItem(hero.characterId, name);
    const auto worn = std::ranges::find(things, guid, &Thing::guid);
    if (worn == things.end()) continue;
    slot.picture = worn->worn.item->itemIcon.name;
    slot.rarity = worn->Rarity();
    slot.level = worn->worn.level;
  }
  return places;
}

QList<ItemApplyEntry> UIItemsApply::ItemsFor(const CharacterData& hero, const QString& slotName) {
  const QSet<QString> others = WornByOthers(hero, slotName);
  const QString own = PlayerSave::GetCharacterSlotItem(hero.characterId, slotName);
  const bool isForRunes = hero.runeSlots.contains(slotName);
  QList<Thing> things = ThingsOfPlayer();
  things.removeIf([&](const Thing& one) {
    const InventoryItem& item = *one.worn.item;
    return item.slot != slotName || IsRune(item) != isForRunes || others.contains(one.guid);
  });
  std::ranges::stable_sort(things, std::greater(), &Thing::Rank);

  QList<ItemApplyEntry> entries;
  for (const Thing& one : things)
    entries.append({.uniqueItemGuid = one.guid,
                    .title = one.worn.item->GetDisplayTitle(),
                    .gains = TextOf(GainsOf(one.worn)),
                    .picture = one.worn.item->itemIcon.name,
                    .rarity = one.Rarity(),
                    .level = one.worn.level,
                    .isEquipped = one.guid == own});
  return entries;
}
