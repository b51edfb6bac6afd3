#include "day_night_look.h"

#include <algorithm>

float DayNightLook::Target(CyclePhase phase, float phaseTimeRemaining, float duskSeconds, float dawnDarkness) {
  switch (phase) {
    case CyclePhase::Day:
      if (!(phaseTimeRemaining < duskSeconds)) return 0;
      return (1 - std::max(0.f, phaseTimeRemaining) / duskSeconds) * DuskLevel;
    case CyclePhase::Night:
    case CyclePhase::Defeat:
      return 1;
    case CyclePhase::Dawn:
      return std::clamp(dawnDarkness, 0.f, 1.f);
    default:
      return 0;
  }
}

float DayNightLook::Step(float currentDarkness, float targetDarkness, float deltaTime, float blendSeconds) {
  if (!(blendSeconds > 0)) return targetDarkness;
  const float step = std::max(0.f, deltaTime) / blendSeconds;
  return std::clamp(targetDarkness, currentDarkness - step, currentDarkness + step);
}
