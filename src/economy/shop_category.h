// Offers that the design puts together. How players call them follows from what they give.
#pragma once
#include "shop_data.h"

struct ShopCategory {
  enum Kind { Heroes, Gear, Looks, Currencies };

  QString name;  // small and large letters are the same
  Kind kind;
  QList<Asset<ShopItem>> items;

  QStringList SlotGroups() const;  // where their gear is worn
};

QList<ShopCategory> ShopCategories();

QString SlotGroupOf(const ShopItem& item);  // all slots for runes are one; none: it isn't worn
