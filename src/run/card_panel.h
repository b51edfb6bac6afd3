// Cards of another kind, for scenes that have them: they are shown instead of the screen's own.
#pragma once
#include "per_game.h"
#include "provided.h"

struct CardPanel {
  virtual ~CardPanel() = default;
  virtual void OnLevelUp() {}
};
inline const PerGame<Provided<CardPanel>> cardPanel;
