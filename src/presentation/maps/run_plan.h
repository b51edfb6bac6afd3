// A scene in which one plays a run, as `data/runs` has it: its rules, and the map.
#pragma once
#include "run_settings.h"
#include "world_data.h"

struct PropPlan {
  Q_GADGET
  FIELD(QString, figure)
  FIELD(float, x)  // m
  FIELD(float, z)
  FIELD(float, turn)  // degrees
  FIELD(float, size, 1)
  FIELD(float, width)  // m of the ground that it blocks; 0: one can walk through
  FIELD(float, depth)
  FIELD(int, count, 1)   // in a row, side by side
  FIELD(float, step, 2)  // m from one to the next
  bool operator==(const PropPlan&) const = default;
};

struct PathPlan {
  Q_GADGET
  FIELD(float, width)
  FIELD(QList<float>, line)  // x and z in turn; a single pair is a round yard
  bool operator==(const PathPlan&) const = default;
};

struct BedPlan {
  Q_GADGET
  FIELD(float, x)  // m, of its lower left corner
  FIELD(float, z)
  FIELD(float, width)
  FIELD(float, depth)
  bool operator==(const BedPlan&) const = default;
};

struct SpawnPlan {
  Q_GADGET
  FIELD(float, x)  // m
  FIELD(float, z)
  FIELD(float, radius, 2)
  bool operator==(const SpawnPlan&) const = default;
};

struct RunPlan : RunSettings {
  Q_GADGET
  FIELD(bool, offerWeapons, true)  // at level-ups
  FIELD(bool, hasCardPanel)        // in place of the in-run screen's own choice
  FIELD(float, firstLight)         // share of the day that is over when it begins
  FIELD(float, width, 30)          // m
  FIELD(float, depth, 22)
  FIELD(QList<SpawnPlan>, spawnAreas)
  FIELD(QList<PathPlan>, paths)
  FIELD(QList<BedPlan>, beds)
  FIELD(QList<PropPlan>, props)
  FIELD(WorldPlan, world)  // what one can break, push and buy
  bool operator==(const RunPlan&) const = default;

  QString Fault() const;

  static QList<Asset<RunPlan>> All();  // as they are in the files; each has the name of its scene
};
