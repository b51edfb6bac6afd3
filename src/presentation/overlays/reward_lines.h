// What a won run brings, as its result lists it.
#pragma once
#include "map_data.h"

struct RewardLine {
  Q_GADGET
  FIELD(QString, icon)    // a picture
  FIELD(QString, amount)  // +1,200; none for a thing
  FIELD(QString, caption)
  FIELD(int, rarity, int(Rarity::Rare))  // of a thing
  FIELD(bool, isFirstClear)
  bool operator==(const RewardLine&) const = default;
};

// What a victory brings, on a map or in a mode.
struct Winnings {
  QList<MapRewards> WinMapRewards = {};
  MapRewardType rewardType = MapRewardType::None;  // says which of the four comes with it
  Asset<IconItem> iconItem = {};
  Asset<FrameItem> frameItem = {};
  Asset<CharacterData> characterData = {};
  Asset<InventoryItem> inventoryItem = {};
};

QList<RewardLine> LinesOf(const Winnings& won);
QList<RewardLine> LinesOfVictory(int gold, const Asset<MapInfoData>& firstClear);  // none: he has won there before
