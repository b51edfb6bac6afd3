#include "core_alarm.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float fullTurn = 2 * std::numbers::pi_v<float>;

float ClampToUnit(float value) { return std::clamp(value, 0.f, 1.f); }

}  // namespace

float CoreAlarm::RedAmount(float secondsSinceAlarm, float flashesPerSecond) {
  if (!(flashesPerSecond > 0)) return 0;
  const float redWave = .5f - .5f * std::cos(std::max(0.f, secondsSinceAlarm) * flashesPerSecond * fullTurn);
  const float t = ClampToUnit((redWave - .3f) / .4f);
  return t * t * (3 - 2 * t);
}

float CoreGlow::Level(float healthFraction, float seconds, float minGlow, float pulseFraction,
                      float pulseSeconds) {
  const float level = std::lerp(ClampToUnit(minGlow), 1.f, ClampToUnit(healthFraction));
  return pulseSeconds > 0 ? level * (1 + ClampToUnit(pulseFraction) * std::sin(fullTurn * seconds / pulseSeconds))
                          : level;
}
