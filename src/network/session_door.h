// The door of a session, as its master keeps it. Who may wait stands there and comes along into the next scene, if
// the relay hasn't turned him away by then.
#pragma once
#include <deque>

#include "per_game.h"
#include "relay_sessions.h"

struct SessionDoor {
  // Whoever couldn't come in knocks again every few seconds.
  bool IsSomebodyThere(double now) const { return now < closedAt + 12; }

  double closedAt = -1e9;  // s of real time: when somebody last couldn't come in
  std::deque<Player> waiting;

  // The relay lets no more of them stand there, and turns away who stands there for long.
  void LetWait(Player player) {
    waiting.push_back(player);
    if (waiting.size() > RelaySessions::mostKnocking) waiting.pop_front();
  }
};
inline const PerGame<SessionDoor> sessionDoor;
