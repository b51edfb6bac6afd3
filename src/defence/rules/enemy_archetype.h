// Kinds of monsters that attack a base. Only `Ranged` and `Flying` change how they behave.
#pragma once
#include <algorithm>

#include "record.h"

namespace archetypes {
Q_NAMESPACE
enum class EnemyArchetype { Basic, Fast, Tank, Ranged, Flying };
Q_ENUM_NS(EnemyArchetype)
}  // namespace archetypes
using archetypes::EnemyArchetype;

namespace EnemyArchetypes {

constexpr bool InAttackRange(float edgeDistance, float attackRange) {
  return edgeDistance <= std::max(attackRange, 0.f);
}

}  // namespace EnemyArchetypes
