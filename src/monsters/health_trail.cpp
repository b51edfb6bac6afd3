#include "health_trail.h"

#include <algorithm>

#include "game.h"

void HealthTrail::Show(float newFraction) {
  if (newFraction >= healthFraction) return Reset(newFraction);
  trailFrom = TrailFraction();
  healthFraction = newFraction;
  lastLossAt = Game::Current().time.now;
}

float HealthTrail::TrailFraction() const {
  const float falling = std::max(0.f, float(Game::Current().time.now - lastLossAt) - decreaseDelay);
  return std::max(healthFraction, trailFrom - falling * decreaseSpeed);
}
