// The defence of a base, which takes over the clock, the waves and the hero's death.
#pragma once
#include "per_game.h"
#include "provided.h"
#include "vector.h"

struct DefenceCourse {
  int night = 0, nights = 0;  // of how many; 0: no base is defended
  int seconds = 0;            // since it began
  int gold = 0;               // found so far. It is the player's at once, whatever becomes of the base
  int coreChests = 0;         // that it has brought, once it is over
  bool earns = true;          // both yolk and scrap, beside what the core makes
  int turrets = 0;            // that were built, ruins too
};

struct DefenceRun {
  virtual ~DefenceRun() = default;
  virtual bool Begin() { return false; }  // whether there is a day and night to begin
  virtual bool HandlesAvatarDeath() const { return false; }
  virtual DefenceCourse Course() const { return {}; }
  virtual void GiveUp() {}  // the player leaves the base to its fate
  virtual void RustleBush(Vector3 /*near*/, float /*m at most*/) {}
};
inline const PerGame<Provided<DefenceRun>> defenceRun;
