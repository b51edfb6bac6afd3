// Equipment that the game gives by chance.
#pragma once
#include "asset.h"
#include "inventory_item.h"
#include "server_mail.h"

namespace EquipmentGrants {

QList<Asset<InventoryItem>> Pool(Rarity rarity, bool includeRunes);  // always in the same order

// One of that rarity; its id, or none if there isn't any. A server sends it with the `letter`.
QString GrantRandom(Rarity rarity, const GiftMail& letter);

}  // namespace EquipmentGrants
