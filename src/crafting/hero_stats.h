// What a hero can do before a run changes it: his design, grown by his level, by the upgrades that were bought for
// him and by what he wears. A run and the menus ask here, so both show the same figures.
#pragma once
#include "character_data.h"
#include "inventory_item.h"

struct WornItem {
  Asset<InventoryItem> item;
  QString rarityTierId;
  int level = 0;
};

CharacterStats GainsOf(
    const WornItem& worn);  // what it adds as it is now; of the time between attacks, what it takes

// In %, if so many s are saved of the time that is between two at first; 0 if that can't be said.
double MoreAttacks(const CharacterData& hero, float saved);

struct HeroLoadout {
  int level = 1;
  QMap<StatType, int> upgrades;  // how many levels of each
  QList<WornItem> gear;
};

HeroLoadout StoredLoadout(const CharacterData& hero);  // the player's own

CharacterStats HeroStats(const CharacterData& hero, const HeroLoadout& loadout);
