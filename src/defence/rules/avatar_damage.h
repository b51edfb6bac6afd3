// What a hit costs a hero.
#pragma once
#include <algorithm>

#include "enemy_scaling.h"

namespace AvatarDamage {

constexpr float ResistanceForHalf = 100, MaxReduction = .75f;

constexpr float Reduction(float resistance) {
  return resistance > 0 ? std::min(resistance / (resistance + ResistanceForHalf), MaxReduction) : 0;
}

// At least `minimum`, but never more than the hit was worth.
constexpr float Taken(float raw, float resistance, float minimum) {
  if (!(raw > 0)) return 0;
  return std::max(raw * (1 - Reduction(resistance)), std::min(minimum, raw));
}

// What a night of a defence makes of it.
constexpr float EnemyMultiplier(int night, float baseFactor, float growthPerNight, bool finalBoss) {
  return std::max(baseFactor, 0.f) * EnemyScaling::DamageToBaseMultiplier(night, growthPerNight, finalBoss);
}

}  // namespace AvatarDamage
