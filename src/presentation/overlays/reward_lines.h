// What a won run brings, as its result lists it.
#pragma once
#include "map_data.h"

struct RewardLine {
  Q_GADGET
  FIELD(QString, icon)    // a picture
  FIELD(QString, amount)  // +1,200; none for a thing
  FIELD(QString, caption)
  FIELD(bool, isFirstClear)
  bool operator==(const RewardLine&) const = default;
};

RewardLine GoldLine(int gold);
QList<RewardLine> FirstClearLines(const MapInfoData& map);
