// Damage stages of a building, and the model that it shows for its reinforcement.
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

// Index of the highest entry in `minReinforcements` that `reinforcement` has reached, or `none`.
constexpr int Pick(std::span<const int> minReinforcements, int reinforcement) {
  int picked = none;
  for (int i = 0; i < int(minReinforcements.size()); ++i)
    if (minReinforcements[i] <= reinforcement &&
        (picked == none || minReinforcements[i] > minReinforcements[picked]))
      picked = i;
  return picked;
}

}  // namespace StructureEvolution
