// How dark it is in each phase of a defence: 0 is full day, 1 full night.
#pragma once
#include "day_night_state.h"

namespace DayNightLook {

constexpr float DuskLevel = .35f;  // at the end of a day

float Target(CyclePhase phase, float phaseTimeRemaining, float duskSeconds, float dawnLevel);
float Step(float current, float target, float deltaTime, float blendSeconds);  // blendSeconds: from 0 to 1

}  // namespace DayNightLook
