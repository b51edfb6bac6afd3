#include "health_trail.h"

#include <algorithm>

#include "game.h"

void HealthTrail::Show(float next) {
  if (next >= share) return Reset(next);
  trailFrom = Trail();
  share = next;
  fellAt = Game::Current().time.now;
}

float HealthTrail::Trail() const {
  const float falling = std::max(0.f, float(Game::Current().time.now - fellAt) - decreaseDelay);
  return std::max(share, trailFrom - falling * decreaseSpeed);
}
