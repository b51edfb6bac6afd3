// The numbers of what is built in a defence: they grow with its level, which lasts, and with its reinforcement,
// which ends with the run.
#pragma once
#include <span>

#include "build_cost.h"

namespace structures {
Q_NAMESPACE
enum class StructureCategory { Barricade, Turret, Producer, Storage };
Q_ENUM_NS(StructureCategory)
enum class StructureRarity { Common, Rare, Epic };
Q_ENUM_NS(StructureRarity)
enum class StructureStat {
  Health,
  Damage,        // of a hit
  AttackRate,    // attacks a second
  Range,         // m
  Thorns,        // damage to whoever hits it
  Production,    // pieces a drip
  SplashRadius,  // m
  Slow,          // share
  Targets,
  BindSeconds,
};
Q_ENUM_NS(StructureStat)
}  // namespace structures
using structures::StructureCategory, structures::StructureRarity, structures::StructureStat;

struct StructureStatEntry {
  Q_GADGET
  FIELD(StructureStat, stat)
  FIELD(float, baseValue)       // at level 1
  FIELD(float, growthPerLevel)  // share of that
  FIELD(bool, reinforced)
  bool operator==(const StructureStatEntry&) const = default;
};

namespace StructurePieces {

constexpr int MaxLevel = 100;

constexpr int ClampLevel(int level) { return std::clamp(level, 1, MaxLevel); }
int PerStep(StructureRarity rarity);
int ToNextLevel(StructureRarity rarity, int level);
int TotalToReach(StructureRarity rarity, int level);

}  // namespace StructurePieces

namespace Reinforcement {

constexpr int MaxLevel = 5;

constexpr int ClampLevel(int level) { return std::clamp(level, 0, MaxLevel); }
float StepBonus(int level);   // what this one adds, as a share
float TotalBonus(int level);  // what all up to it add
float CostFraction(int level);
BuildCost CostToReach(BuildCost buildCost, int level);  // from the one before

}  // namespace Reinforcement

// Of a stat that is there twice, only the first entry counts.
namespace StructureStats {

const StructureStatEntry* Find(std::span<const StructureStatEntry> stats, StructureStat stat);
float ValueAt(const StructureStatEntry& entry, int level, int reinforcement);
float ValueAt(std::span<const StructureStatEntry> stats, StructureStat stat, int level, int reinforcement);

// At least one, and one more from the third reinforcement on in place of any share.
int TargetsAt(std::span<const StructureStatEntry> stats, int level, int reinforcement);

}  // namespace StructureStats
