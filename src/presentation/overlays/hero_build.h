// What a hero has learnt in this run, as the cards and the pause show it.
#pragma once
#include "character_entity.h"

struct PerkItem {
  Q_GADGET
  FIELD(QString, icon)  // a picture
  FIELD(int, level)
  FIELD(bool, max)
  FIELD(bool, isStat)
  bool operator==(const PerkItem&) const = default;
};

QList<PerkItem> BuildOf(const Ref<CharacterEntity>& hero);  // skill perks, then stat perks; empty for nobody
inline const PerGame<QList<PerkItem>> extrasOfBuild;  // that this player's run has given besides; they come last

struct SlotsInUse {
  int skills = 0, stats = 0;
};
SlotsInUse SlotsOf(const Ref<CharacterEntity>& hero);
