#include "sky.h"

#include <algorithm>

#include "game.h"

Daylight Sky::Now() const {
  const double gone = Game::Current().time.now - begun;
  return gone < seconds ? Between(from, to, float(gone / seconds)) : to;
}

void Sky::Turn(const Daylight& next, double duration) {
  from = Now();
  to = next;
  begun = Game::Current().time.now;
  seconds = duration;
}
