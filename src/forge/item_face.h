// One of the player's things, as bag and forge show it.
#pragma once
#include <QVariantList>

#include "hero_stats.h"
#include "owned_item.h"

struct ItemFigure {
  Q_GADGET
  FIELD(QString, icon)
  FIELD(QString, name)
  FIELD(QString, value)
  FIELD(QString, gain)  // by the next level; none: there is none
  bool operator==(const ItemFigure&) const = default;
};

struct ItemFace {
  Q_GADGET
  FIELD(QString, id)  // its `uniqueItemGuid`
  FIELD(QString, name)
  FIELD(QString, text)
  FIELD(QString, picture)
  FIELD(int, rarity)  // whose frame it has, as `Rarity`
  FIELD(QString, rank)
  FIELD(int, level)
  FIELD(bool, worn)
  bool operator==(const ItemFace&) const = default;
};

ItemFace FaceOf(const OwnedItem& item);  // of one that the game still has
WornItem WornAs(const OwnedItem& item);
QVariantList FiguresOf(const WornItem& item);  // of `ItemFigure`, what it adds
