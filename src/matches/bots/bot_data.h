// Those who fill the free places of a match, as `data/bots.json` has them: whom one meets again plays the same
// hero.
#pragma once
#include "character_data.h"

struct BotData {
  Q_GADGET
  FIELD(QString, nickname)
  FIELD(Asset<CharacterData>, hero)
  FIELD(int, skin)
  bool operator==(const BotData&) const = default;

  QString Fault() const;

  static QList<Asset<BotData>> All();
};
