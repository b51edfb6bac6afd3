#include "fusion_selection.h"

#include <map>
#include <tuple>

#include "craft_reason.h"
#include "craft_texts.h"
#include "game_instance.h"
#include "language_manager.h"
#include "text_pattern.h"

namespace {

// Sort key for choosing the base. Equipped items can't be sacrificed, so they are preferred among duplicates of
// the same level, if they may be the base.
auto BasePriority(const OwnedItem& item, const CraftSettings& settings) {
  const bool canBeBase = !item.equippedIn || settings.allowEquippedAsBase;
  return std::tuple(canBeBase, item.level, item.equippedIn.has_value());
}

bool IsSame(const OwnedItem& group, const OwnedItem* item) {
  return item && item->ItemId() == group.ItemId() && item->tier == group.tier;
}

}  // namespace

void FusionSelection::Update(CraftContext newContext) {
  context = std::move(newContext);
  FindGroups();
  if (!BaseItem()) {
    const auto first =
        std::ranges::find_if(groups, [&](const DuplicateGroup& group) { return MatchesFilter(group); });
    base = first == groups.end() ? "" : first->best->Guid();
    chosenSacrifices.reset();
  }
  sacrifices = CraftRules::ProposeSacrifices(base, context);
  if (chosenSacrifices && chosenSacrifices->size() == sacrifices.size()) {
    sacrifices = *chosenSacrifices;
    for (QString& guid : sacrifices)
      if (const OwnedItem* item = context.Find(guid); !item || !item->design || !context.CanBeConsumed(*item))
        guid = "";
  }
  QStringList usedSacrifices = sacrifices;
  usedSacrifices.removeAll("");
  plan = CraftRules::BuildPlan(base, usedSacrifices, context);
}

void FusionSelection::FindGroups() {
  std::map<std::pair<QString, int>, const OwnedItem*> best;
  for (const OwnedItem& item : context.Owned) {
    if (!item.design || !item.tier || item.tier->IsTopTier()) continue;
    const OwnedItem*& bestItem = best[{item.ItemId(), item.tier->order}];
    if (!bestItem || BasePriority(item, context.Settings) > BasePriority(*bestItem, context.Settings))
      bestItem = &item;
  }
  groups.clear();
  for (const auto& [kind, item] : best) {
    const QStringList proposed = CraftRules::ProposeSacrifices(item->Guid(), context);
    const int usable = 1 + int(proposed.size() - proposed.count(""));
    groups.push_back({item, usable, usable == item->tier->TotalInputCount()});
  }
  std::ranges::stable_sort(groups, {}, [](const DuplicateGroup& group) {
    return std::tuple(!group.isReady, -group.best->tier->order, group.best->ItemId());
  });
}

void FusionSelection::FilterByEquipmentSlot(const QString& equipmentSlot) { slot = equipmentSlot; }

void FusionSelection::SelectBase(const QString& guid) {
  base = guid;
  chosenSacrifices.reset();
}

void FusionSelection::SetItemAt(int slotIndex, const QString& guid) {
  if (slotIndex == baseSlot) return SelectBase(guid);
  if (slotIndex < 1 || slotIndex > sacrifices.size()) return;
  chosenSacrifices = sacrifices;
  const QString before = std::exchange((*chosenSacrifices)[slotIndex - 1], guid);
  for (int other = 0; other < chosenSacrifices->size(); ++other)
    if (other != slotIndex - 1 && !guid.isEmpty() && chosenSacrifices->at(other) == guid)
      (*chosenSacrifices)[other] = before;
}

QList<ItemTileData> FusionSelection::BaseCandidateTiles() const {
  QList<ItemTileData> tiles;
  const OwnedItem* current = BaseItem();
  for (const DuplicateGroup& group : groups) {
    if (!MatchesFilter(group)) continue;
    ItemTileData& tile = tiles.emplaceBack(TileOf(*group.best));
    tile.count = FillPattern("{0}/{1}", {group.usable, group.best->tier->TotalInputCount()});
    tile.lacks = !group.isReady;
    tile.selected = IsSame(*group.best, current);
  }
  return tiles;
}

QList<ItemTileData> FusionSelection::IngredientTiles() const {
  const OwnedItem* baseItem = BaseItem();
  if (!baseItem || !baseItem->design || !baseItem->tier || baseItem->tier->IsTopTier()) return {};
  QList<ItemTileData> tiles = {TileOf(*baseItem)};
  const QString& samePicture = baseItem->design->itemIcon.name;
  for (const QString& guid : sacrifices) {
    const OwnedItem* item = context.Find(guid);
    const bool isSame = tiles.size() <= baseItem->tier->ExtraSameItemCount();
    tiles << (item ? TileOf(*item) : ItemTileData());
    if (item) tiles.back().refund = CraftTexts::RefundText(context.RefundsOf({guid}));
    if (!item) tiles.back().hint = isSame ? samePicture : "icon/plus";
  }
  return tiles;
}

QList<ItemTileData> FusionSelection::ItemsFittingAt(int slotIndex) const {
  const OwnedItem* baseItem = BaseItem();
  if (!baseItem || !baseItem->tier) return {};
  QList<ItemTileData> tiles;
  const bool wantsSame = slotIndex <= baseItem->tier->ExtraSameItemCount();
  for (const OwnedItem& item : context.Owned) {
    if (!item.design || item.tier != baseItem->tier) continue;
    if (wantsSame && item.ItemId() != baseItem->ItemId()) continue;
    const bool isAllowed = slotIndex == baseSlot ? !item.equippedIn || context.Settings.allowEquippedAsBase
                                                 : &item != baseItem && context.CanBeConsumed(item);
    if (!isAllowed) continue;
    tiles << TileOf(item);
    tiles.back().selected =
        item.Guid() == (slotIndex == baseSlot ? base : sacrifices.value(qsizetype(slotIndex) - 1));
  }
  return tiles;
}

ItemTileData FusionSelection::ResultTile() const {
  const OwnedItem* baseItem = BaseItem();
  if (!baseItem || !baseItem->design) return {};
  ItemTileData tile = TileOf(*baseItem);
  const auto next = baseItem->tier ? context.Ladder.GetNextTier(*baseItem->tier) : baseItem->tier;
  static_cast<ItemLook&>(tile) = LookOf(*baseItem->design, next ? next : baseItem->tier);
  return tile;
}

QList<ItemStatChange> FusionSelection::StatChanges() const {
  const OwnedItem* baseItem = BaseItem();
  if (!baseItem || !baseItem->design || !baseItem->tier) return {};
  const QString& next = baseItem->tier->nextTierId;
  const LeveledItem current{baseItem->design, baseItem->tier->tierId, baseItem->level};
  return next.isEmpty() ? StatChangesOf(current) : StatChangesOf({current.item, next, current.level}, current);
}

// Besides duplicates, some tiers accept any item of the same tier.
QString FusionSelection::MissingItemText(int slotIndex) const {
  const OwnedItem* baseItem = BaseItem();
  if (!baseItem || !baseItem->tier || slotIndex <= baseItem->tier->ExtraSameItemCount())
    return CraftTexts::ReasonMessage(CraftReason::NotEnoughCopies);
  return Tr("You need more {0} items.", {baseItem->tier->GetDisplayName()});
}

QString FusionSelection::FirstMissingItemText() const { return MissingItemText(int(sacrifices.indexOf("")) + 1); }

QMap<QString, int> FusionSelection::BaseCandidateCountsBySlot() const {
  QMap<QString, int> counts;
  for (const DuplicateGroup& group : groups) ++counts[group.best->design->slot];
  return counts;
}
