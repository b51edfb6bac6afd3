// What the game around the run does when one ends.
#pragma once
#include "per_game.h"
#include "provided.h"
#include "task.h"

struct RunOwner {
  virtual ~RunOwner() = default;
  virtual int CurrentMapId() const { return 0; }
  virtual Task<> EndGameAsync(bool /*won*/) { co_return; }
  virtual void ReturnToMainMenu() {}
  virtual void CloseLoadingScreen() {}
};
inline const PerGame<Provided<RunOwner>> runOwner;
