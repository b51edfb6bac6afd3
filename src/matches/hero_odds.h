// How heroes fare against each other, as `data/hero_odds.json` has it. They are made for crowds of monsters, and
// what suits those suits players more or less.
#pragma once
#include "character_entity.h"

struct HeroOdds {
  Q_GADGET
  FIELD(Asset<CharacterData>, hero)
  FIELD(float, strength, 1)  // he deals so many times more, and suffers as much less
  bool operator==(const HeroOdds&) const = default;

  QString Fault() const;

  static float StrengthOf(const CharacterEntity& hero);
  static float StrengthOf(const Ref<GameObject>& attacker);  // 1 for whatever isn't a hero
};
