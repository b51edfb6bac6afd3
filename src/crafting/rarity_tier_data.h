// The steps by which an item can be raised.
#pragma once
#include "inventory_item.h"

struct TierFrameSwap {
  Q_GADGET
  FIELD(PictureName, from)
  FIELD(PictureName, to)
  bool operator==(const TierFrameSwap&) const = default;
};

struct RarityTierData {
  Q_GADGET
  FIELD(QString, tierId, "common")  // stored with items; small and large letters are the same
  FIELD(QString, displayName, "Common")
  FIELD(NameTranslatedByLanguage, displayNameTranslatedByLanguage)
  FIELD(int, order)
  FIELD(PictureName, frameSprite)          // where neither a screen nor `legacyRarity` has a frame for it
  FIELD(QString, tierColor, "#FFFFFF")     // of its name, and of a frame that it borrows
  FIELD(QList<TierFrameSwap>, frameSwaps)  // what it has in place of borrowed frames
  FIELD(float, statMultiplier, 1)
  FIELD(bool, mapsLegacyRarity)  // items of `legacyRarity` begin here; otherwise it only borrows their frame
  FIELD(Rarity, legacyRarity)
  FIELD(QString, nextTierId)    // what a fusion makes of it; none: it is the top
  FIELD(int, sameItemCount, 3)  // how many of the same a fusion takes, with the one that is raised
  FIELD(int, anyOfTierCount)    // and others of this tier
  bool operator==(const RarityTierData&) const = default;

  bool IsTopTier() const { return nextTierId.isEmpty(); }
  int ExtraSameItemCount() const { return std::max(0, sameItemCount - 1); }
  int SacrificeCount() const { return std::max(0, anyOfTierCount) + ExtraSameItemCount(); }
  int TotalInputCount() const { return SacrificeCount() + 1; }
  QString GetDisplayName(const QString& languageId = CurrentLanguage()) const;
  PictureName SwapFrame(const PictureName& from) const;  // none: it stays
  QString Fault() const;
};
