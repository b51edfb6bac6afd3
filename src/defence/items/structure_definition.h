// What can be built in a defence, as data/structures.json has it: its price, the ground that it takes, and the
// numbers that grow with its level and its reinforcement.
#pragma once
#include "arrow_elements.h"
#include "footprint.h"
#include "record.h"
#include "structure_stats.h"
#include "turret_targeting.h"

struct StructureDefinition {
  Q_GADGET
  FIELD(QString, id)  // by it the account knows the structure too
  FIELD(QString, displayName)
  FIELD(QString, description)
  FIELD(StructureCategory, category)
  FIELD(StructureRarity, rarity)
  FIELD(BuildCost, buildCost)
  FIELD(float, footprintRadius, .5f)  // m
  FIELD(float, lineSegmentLength)     // m of a piece of a wall; 0: it stands alone, and is round
  FIELD(float, lineThickness, .5f)    // m
  FIELD(float, maxDistanceFromCore)   // m; 0: anywhere
  FIELD(QList<StructureStatEntry>, stats)

  // A producer or a storage
  FIELD(RunResource, produces)
  FIELD(float, productionIntervalSeconds, 10)
  FIELD(float, stockCapacity, 70)     // of each resource
  FIELD(float, transferPerSecond, 1)  // that a storage collects

  // A turret
  FIELD(TurretRole, turretRole)
  FIELD(float, projectileSpeed, 18)  // m/s
  FIELD(float, slowSeconds, 1.25f)
  FIELD(ArrowElement, fixedElement)  // that it always has, and then no other
  FIELD(bool, alphaOnly)             // not offered to players
  bool operator==(const StructureDefinition&) const = default;

  bool BuildsInLines() const { return lineSegmentLength > 0; }
  Footprint FootprintAt(GroundPoint center, float angle) const;
  float Length() const { return BuildsInLines() ? lineSegmentLength : 2 * footprintRadius; }  // m

  bool Has(StructureStat stat) const { return StructureStats::Find(stats, stat); }
  float ValueAt(StructureStat stat, int level, int reinforcement) const {  // 0 for one that it doesn't have
    return StructureStats::ValueAt(stats, stat, level, reinforcement);
  }
  int TargetsAt(int level, int reinforcement) const {
    return StructureStats::TargetsAt(stats, level, reinforcement);
  }
  float MaxHealthAt(int level, int reinforcement) const {
    return ValueAt(StructureStat::Health, level, reinforcement);
  }

  QStringList Validate() const;  // a line for each fault
  QString Fault() const { return Validate().join("; "); }
  static bool IsValidId(const QString& value);
};
