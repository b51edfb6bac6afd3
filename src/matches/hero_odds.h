// How heroes fare against each other, as `data/hero_odds.json` has it. They are made for crowds of monsters, and
// what suits those suits players more or less.
#pragma once
#include "character_entity.h"

struct HeroOdds {
  Q_GADGET
  FIELD(Asset<CharacterData>, hero)
  FIELD(float, strength, 1)  // he deals so many times more, and suffers as much less
  // He suffers so many times less from whoever is out of a sword's reach: on his way to them they all shoot at
  // him.
  FIELD(float, cover, 1)
  // On top of his strength where he has no friends beside him: against one, and against many.
  FIELD(float, duel, 1)
  FIELD(float, royale, 1)
  bool operator==(const HeroOdds&) const = default;

  QString Fault() const;

  static constexpr float swordsReach = 2.5f;  // m

  static float StrengthOf(const Ref<GameObject>& attacker);  // 1 for whatever isn't a hero
  // By how much a hit weighs more. What is no hero, such as a tower or the zone, hits all alike.
  static float Between(const Ref<GameObject>& attacker, const CharacterEntity& victim);
};
