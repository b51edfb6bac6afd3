// The one way in which heroes, icons, frames, offers and items come into the player's hands.
#pragma once
#include "player_save.h"
#include "reward_data.h"

// Who makes new items: this device, or the server, which tells of them later. All else is always granted here.
enum class ItemSource { Device, Server };

// False: it's there already.
bool TryUnlockIcon(const QString& iconId);
bool TryUnlockFrame(const QString& frameId);
bool TryUnlockCharacter(const QString& characterId);
bool TryUnlockShopItem(const QString& shopItemId);
bool TryUnlockInventoryItem(const QString& itemId);

// A new one each time; none without an itemId.
std::shared_ptr<PurchasedInventoryItem> GrantInventoryItemCopy(const QString& itemId,
                                                               const QString& rarityTierId = "");

// So many at once, in one write.
PlayerSave::Owned<PurchasedInventoryItem> GrantInventoryItemCopies(const QString& itemId, int count,
                                                                   const QString& rarityTierId = "");

// All that it holds, as much as the account may have. False: it holds nothing.
bool GrantReward(const BattlePassItem& reward, ItemSource items = ItemSource::Device);
