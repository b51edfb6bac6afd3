#include "sky_light.h"

#include <algorithm>

#include "game.h"

Daylight SkyLight::CurrentDaylight() const {
  const double gone = Game::Current().time.now - startTime;
  return gone < seconds ? Interpolate(from, to, float(gone / seconds)) : to;
}

void SkyLight::ChangeTo(const Daylight& next, double duration) {
  from = CurrentDaylight();
  to = next;
  startTime = Game::Current().time.now;
  seconds = duration;
}
