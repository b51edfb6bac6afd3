// How much heroes bear from monsters, as `data/toughness.json` has it: whose trade takes him into the crowd needs
// more than who shoots from afar. Against each other it doesn't count.
#pragma once
#include "character_data.h"

struct Toughness {
  Q_GADGET
  FIELD(Asset<CharacterData>, hero)
  FIELD(float, factor, 1)  // a hit takes so many times less from him,
  FIELD(float, inBase, 1)  // and in the defence of a base
  bool operator==(const Toughness&) const = default;

  QString Fault() const {
    return hero && std::min(factor, inBase) > 0 ? QString() : "it has no hero, or he would bear nothing";
  }

  static float Of(const Asset<CharacterData>& hero);  // in the run that is going on
};
