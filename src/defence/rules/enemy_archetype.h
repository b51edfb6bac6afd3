// The ways in which monsters lay siege.
#pragma once
#include <algorithm>

enum class EnemyArchetype { Basic, Fast, Tank, Ranged, Flying };

namespace EnemyArchetypes {

constexpr bool InAttackRange(float edgeDistance, float attackRange) {
  return edgeDistance <= std::max(attackRange, 0.f);
}

}  // namespace EnemyArchetypes
