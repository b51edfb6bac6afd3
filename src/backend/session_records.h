// What a run leaves for the account.
#pragma once
#include "record.h"

struct EndGameSessionData {
  Q_GADGET
  FIELD(bool, isPvp)
  FIELD(QString, pvpModeKey)
  FIELD(bool, won)
  FIELD(int, mapId)  // 0 of a match against others
  FIELD(int, characterId)
  FIELD(int, monstersKilled)  // 0 of a lost run, except against others; so is the gold
  FIELD(int, gainedGold)
  bool operator==(const EndGameSessionData&) const = default;
};

// The part of it that moves quests.
struct EndGameQuestProgressData {
  Q_GADGET
  FIELD(bool, won)
  FIELD(int, mapId)
  FIELD(int, characterId)
  FIELD(int, monstersKilled)
  bool operator==(const EndGameQuestProgressData&) const = default;
};

// Claims what a first win has brought: that of a map, or with map 0 that of a match.
struct MapCompletionRewardData {
  Q_GADGET
  FIELD(int, mapId)
  FIELD(int, characterId)
  FIELD(QString, pvpModeKey)
  bool operator==(const MapCompletionRewardData&) const = default;
};
