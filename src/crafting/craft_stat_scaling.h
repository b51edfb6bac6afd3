// How much better an item is than it was designed, because it was raised.
#pragma once
#include "inventory_item.h"

namespace CraftStatScaling {

float MultiplierOf(const QString& rarityTierId, const InventoryItem& item);

}  // namespace CraftStatScaling
