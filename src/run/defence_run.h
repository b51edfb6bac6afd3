// The defence of a base, which takes over the clock, the waves and the hero's death.
#pragma once
#include "per_game.h"
#include "provided.h"
#include "vector.h"

struct DefenceRun {
  virtual ~DefenceRun() = default;
  virtual bool Begin() { return false; }  // whether there is a day and night to begin
  virtual bool HandlesAvatarDeath() const { return false; }
  virtual void RustleBush(Vector3 /*near*/, float /*m at most*/) {}
};
inline const PerGame<Provided<DefenceRun>> defenceRun;
