// The steps by which an item can be raised.
#pragma once
#include "inventory_item.h"

struct RarityTierData {
  Q_GADGET
  FIELD(QString, tierId, "common")  // stored with items; small and large letters are the same
  FIELD(QString, displayName, "Common")
  FIELD(NameTranslatedByLanguage, displayNameTranslatedByLanguage)
  FIELD(int, order)
  FIELD(float, statMultiplier, 1)
  FIELD(bool, mapsLegacyRarity)  // items of `legacyRarity` begin here
  FIELD(Rarity, legacyRarity)
  bool operator==(const RarityTierData&) const = default;

  QString Fault() const;

  static QList<Asset<RarityTierData>> All();  // the lowest first
};
