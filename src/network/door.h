// The door of a session, as its master keeps it. Whom a listener doesn't admit is refused, unless it says that he
// may wait: then he stands there and comes along into the next scene, if the relay hasn't turned him away by then.
#pragma once
#include <vector>

#include "per_game.h"
#include "session.h"

struct SessionDoor {
  // Whoever couldn't come in knocks again every few seconds.
  bool IsSomebodyThere(double now) const { return now < closedAt + 12; }

  bool mayWait = false;    // who is asked for just now
  double closedAt = -1e9;  // s of real time: when somebody last couldn't come in
  std::vector<Player> waiting;
};
inline const PerGame<SessionDoor> door;
