// How a thing is drawn and called: in the frame of its tier.
#pragma once
#include "owned_item.h"

struct ThingLook {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, picture)
  FIELD(int, rarity)      // as `Rarity`
  FIELD(QString, frame)   // of a tier that has another one than its rarity: "card-mythic"
  FIELD(QString, rim)     // the colour that marks a borrowed frame
  FIELD(QString, rank)    // what its tier is called
  FIELD(QString, colour)  // of that word, if not its rarity's
  bool operator==(const ThingLook&) const = default;
};

ThingLook LookOf(const InventoryItem& item, const Asset<RarityTierData>& tier);
ThingLook LookOf(const QString& currencyId, int amount);

// One on a tile, with what has to be known at a glance.
struct ThingTile : ThingLook {
  Q_GADGET
  FIELD(QString, id)  // as the account or the design calls it
  FIELD(int, level)
  FIELD(QString, count)
  FIELD(bool, lacks)  // too few
  FIELD(bool, worn)
  FIELD(bool, selected)
  FIELD(QString, hint)    // what belongs there, as long as it's open
  FIELD(QString, refund)  // what comes back of it, if it is used up
  bool operator==(const ThingTile&) const = default;
};

ThingTile TileOf(const OwnedItem& item);
