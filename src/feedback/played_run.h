// What cameras and hit feedback ask of the run that is played. It fills this in.
#pragma once
#include "game_object.h"
#include "provided.h"

struct PlayedRun {
  virtual ~PlayedRun() = default;
  virtual Ref<GameObject> OwnHero() const { return {}; }                 // this player's
  virtual bool IsForeignHero(const GameObject&) const { return false; }  // somebody else's
  virtual bool IsOnline() const { return false; }
};
inline const PerGame<Provided<PlayedRun>> playedRun;
