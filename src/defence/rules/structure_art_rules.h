// Which of its figures a building shows.
#pragma once
#include <span>

namespace StructureDamage {

constexpr int Intact = 0, Damaged = 1, HeavilyDamaged = 2;
constexpr float DamagedBelow = .7f, HeavilyDamagedBelow = .3f;

constexpr int Stage(float healthFraction) {
  if (healthFraction > DamagedBelow) return Intact;
  return healthFraction > HeavilyDamagedBelow ? Damaged : HeavilyDamaged;
}

}  // namespace StructureDamage

namespace StructureEvolution {

constexpr int none = -1;

// Of figures that begin at these reinforcements, the latest that has begun.
constexpr int Pick(std::span<const int> fromLevels, int reinforcement) {
  int picked = none;
  for (int i = 0; i < int(fromLevels.size()); ++i)
    if (fromLevels[i] <= reinforcement && (picked == none || fromLevels[i] > fromLevels[picked])) picked = i;
  return picked;
}

}  // namespace StructureEvolution
