// What designers say about the forge as a whole, in data/craft_settings.json.
#pragma once
#include "per_game.h"
#include "record.h"

struct CraftScrollCost {
  Q_GADGET
  FIELD(QString, tierId)  // where the fusion begins
  FIELD(int, amount)
  bool operator==(const CraftScrollCost&) const = default;
};

struct CraftSettingsInUse;

struct CraftSettings {
  Q_GADGET
  FIELD(bool, craftEnabled, true)
  FIELD(QString, scrollCurrencyId, "SCR")
  FIELD(int, scrollCostPerCraft)
  FIELD(QList<CraftScrollCost>, scrollCostOverrides)
  FIELD(float, refundPercent, 100)  // of what was paid to raise an item that is used up
  FIELD(bool, allowEquippedAsBase, true)
  FIELD(bool, allowEquippedAsSacrifice)
  bool operator==(const CraftSettings&) const = default;

  static inline const PerGame<CraftSettingsInUse> Singleton;

  int GetScrollCost(const QString& fromTierId) const;
  int ApplyRefundPercent(int fullAmount) const;
  QString Fault() const;
};

// The shipped ones; tests put in their own.
struct CraftSettingsInUse : CraftSettings {
  CraftSettingsInUse();
};
