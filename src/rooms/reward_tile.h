// One thing that is won or given, as tiles and the moment of a gain show it.
#pragma once
#include "reward_data.h"

struct RewardTile {
  Q_GADGET
  FIELD(QString, picture)
  FIELD(QString, name)
  FIELD(int, amount)     // 0: it is one thing
  FIELD(QString, count)  // the amount in short: "12.3K", "x3"
  FIELD(bool, isPlain)   // its moment says "250" and not "x250"
  FIELD(int, rarity)     // as `Rarity`
  FIELD(int, have)       // pieces that there are with these
  FIELD(int, need)       // of so many that the next level takes; 0: nothing is collected
  bool operator==(const RewardTile&) const = default;
};

RewardTile TileOf(const BattlePassItem& reward);   // its first thing, if it gives several
RewardTile ThingOf(const BattlePassItem& reward);  // the same without the reward's own name and picture
RewardTile TileOf(const Currency& currency, int amount);
RewardTile TileOf(const CharacterData& hero);
RewardTile TileOf(const InventoryItem& item);
RewardTile TileOf(const IconItem& icon);
RewardTile TileOf(const FrameItem& frame);

// What comes several times is one tile, with the sum.
QList<RewardTile> AddedUp(const QList<RewardTile>& tiles);
