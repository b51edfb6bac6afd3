// How hard the strongest hero can strike: raised as far as home lets him be, in the best gear that the forge
// makes, against whom his element suits, with a critical hit. It follows the design data, so whoever tunes heroes,
// perks or items has no bound to raise.
#pragma once
#include "ref.h"

class GameObject;

// Points of one blow, before the match's own factor, of one who has taken so many cards for it.
float HardestBlow(int cards = 0);
// Of this one, who may have risen since the match began.
float HardestBlowBy(const Ref<GameObject>& hero);

// What it leaves behind, at most: whatever a skill or a perk can do, and never less than this.
struct HardestEffects {
  float seconds = 3;
  float slow = 50;  // percent
  float burn = 50;  // points
};
const HardestEffects& HardestEffectsOfAll();
