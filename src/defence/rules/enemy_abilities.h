// What the special ones among the enemies can do.
#pragma once
#include <algorithm>

#include "random_source.h"

namespace EnemyAbilities {

// Nothing for the dead.
constexpr float HealAmount(float current, float max, float heal) {
  return current > 0 && current <= max && heal > 0 ? std::min(max - current, heal) : 0;
}

constexpr bool ShouldCharge(float distanceToGoalEdge, float minDistance, float maxDistance, bool ready) {
  return ready && distanceToGoalEdge >= minDistance && distanceToGoalEdge <= maxDistance;
}

constexpr int SummonsThisCast(int summonedSoFar, int maxSummons, int perCast) {
  return std::clamp(maxSummons - std::max(0, summonedSoFar), 0, std::max(0, perCast));
}

// What a figure of one height has to be enlarged by to have another.
constexpr float ScaleForHeight(float currentHeight, float targetHeight) {
  return targetHeight > 0 && currentHeight > 1e-4f ? targetHeight / currentHeight : 1;
}

}  // namespace EnemyAbilities

namespace Dodge {

// Who never dodges draws no number.
inline bool Roll(float chance, const RandomSource& random) { return chance > 0 && float(random()) < chance; }

}  // namespace Dodge
