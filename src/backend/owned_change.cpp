#include "owned_change.h"

template <class T> void OwnedChange::ListChange<T>::RecordDifference(const PlayerSave::RecordList<T>& current) {
  for (const auto& item : current)
    if (!before.contains(item)) added << item;
  for (const auto& item : before)
    if (!current.contains(item)) removed << item;
}

template <class T>
PlayerSave::RecordList<T> OwnedChange::ListChange<T>::WithoutChange(PlayerSave::RecordList<T> current) const {
  current.removeIf([&](const auto& item) { return added.contains(item); });
  for (const auto& item : removed)
    if (!current.contains(item)) current << item;
  return current;
}

void OwnedChange::StopRecording() {
  characters.RecordDifference(PlayerSave::GetCharacters());
  icons.RecordDifference(PlayerSave::GetIcons());
  frames.RecordDifference(PlayerSave::GetFrames());
  offers.RecordDifference(PlayerSave::GetShopItems());
  items.RecordDifference(PlayerSave::GetInventoryItems());
}

void OwnedChange::Undo() const {
  PlayerSave::SetCharacters(characters.WithoutChange(PlayerSave::GetCharacters()));
  PlayerSave::SetIcons(icons.WithoutChange(PlayerSave::GetIcons()));
  PlayerSave::SetFrames(frames.WithoutChange(PlayerSave::GetFrames()));
  PlayerSave::SetShopItems(offers.WithoutChange(PlayerSave::GetShopItems()));
  PlayerSave::SetInventoryItems(items.WithoutChange(PlayerSave::GetInventoryItems()));
  for (const auto& item : items.removed)  // an upgrade may have been confirmed while the item was gone
    if (PlayerSave::GetItemUpgradeLevel(item->uniqueItemGuid) != item->itemLevel)
      PlayerSave::SetItemUpgradeLevel(item->uniqueItemGuid, item->itemLevel);
  PlayerSave::SaveAllPurchased();
  if (!items.added.isEmpty() || !items.removed.isEmpty()) PlayerSave::NotifyInventoryChanged();
}
