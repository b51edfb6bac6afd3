// A stat that an item adds, before and after it is raised.
#pragma once
#include "hero_stats.h"

struct ItemStatChange {
  Q_GADGET
  FIELD(QString, icon)
  FIELD(QString, before)  // empty: the item isn't raised
  FIELD(QString, after)
  bool operator==(const ItemStatChange&) const = default;
};

QList<ItemStatChange> StatChangesOf(const LeveledItem& item, const std::optional<LeveledItem>& before = {});
