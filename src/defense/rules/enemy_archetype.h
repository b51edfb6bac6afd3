// The ways in which monsters lay siege, and what their abilities are worth.
#pragma once
#include <algorithm>

enum class EnemyArchetype { Basic, Fast, Tank, Ranged, Flying };

namespace EnemyArchetypes {

constexpr bool InAttackRange(float edgeDistance, float attackRange) {
  return edgeDistance <= std::max(attackRange, 0.f);
}

}  // namespace EnemyArchetypes

namespace EnemyAbilities {

// Nothing for the dead.
constexpr float HealAmount(float current, float max, float heal) {
  return current > 0 && current <= max && heal > 0 ? std::min(max - current, heal) : 0;
}

}  // namespace EnemyAbilities
