// Who can come into a session.
#pragma once
#include "per_game.h"

struct RelayReach {
  bool isOnlyHere = false;  // the relay is this machine's own, and a code is worth nothing elsewhere
};
inline const PerGame<RelayReach> relayReach;
