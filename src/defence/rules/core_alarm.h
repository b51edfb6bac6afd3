// The lights of the core: red flashes while it is hurt, and a glow that tells how it fares.
#pragma once

namespace CoreAlarm {

constexpr bool IsActive(float secondsSinceHit, float holdSeconds) {
  return secondsSinceHit >= 0 && secondsSinceHit < holdSeconds;
}
float RedAmount(float seconds, float flashesPerSecond);  // 0 to 1

}  // namespace CoreAlarm

namespace CoreGlow {

// From `minGlow` for a dead core to 1 for a sound one. It swings by `pulse` of that, once in `pulseSeconds`.
float Level(float healthFraction, float seconds, float minGlow, float pulse, float pulseSeconds);

}  // namespace CoreGlow
