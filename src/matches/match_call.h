// What was agreed on before a match, on each peer: whoever gathers the players writes it, and the match reads it.
#pragma once
#include <vector>

#include "per_game.h"
#include "session.h"

struct MatchCall {
  std::vector<std::vector<Player>> parties;  // each came together, and plays together
  int bots = 0;                              // fill the places that are left
};
inline const PerGame<MatchCall> matchCall;
