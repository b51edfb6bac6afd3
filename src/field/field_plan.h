// The numbers of the first field, as `data/field.json` has them.
#pragma once
#include "record.h"

using NumberMap = QMap<QString, float>;

struct HeroPlan {
  Q_GADGET
  FIELD(float, health, 100)
  FIELD(float, speed, 5)       // m/s
  FIELD(float, dashSpeed, 17)  // m/s
  FIELD(float, dashSeconds, .2f)
  FIELD(float, dashPause, 2)  // s from one dash to the next
  FIELD(float, dashDamage)    // to those it runs over
  FIELD(float, throwsPerSecond, 2)
  FIELD(float, eggs, 1)       // at once
  FIELD(float, eggSpeed, 15)  // m/s
  FIELD(float, range, 8)      // m
  FIELD(float, damage, 10)
  FIELD(float, pierce)         // so many more are hit by the same egg
  FIELD(float, burst)          // m: what else is hit where an egg breaks
  FIELD(float, critical, .1f)  // chance of a hit with double damage
  FIELD(float, magnet, 2.2f)   // m from which coins come
  bool operator==(const HeroPlan&) const = default;
};

struct RottenPlan {
  Q_GADGET
  FIELD(QString, name)  // of a boss
  FIELD(QString, figure)
  FIELD(QString, attack, "Bite")  // a clip
  FIELD(float, size, 1)
  FIELD(float, radius, .4f)  // m
  FIELD(float, health, 10)
  FIELD(float, speed, 2.5f)  // m/s
  FIELD(float, damage, 5)
  FIELD(float, reach, .5f)  // m between it and the hero
  FIELD(float, aim, .35f)   // s in which one can still get away
  FIELD(float, rest, .8f)   // s after a bite
  FIELD(float, weight, 1)   // the heavier, the less a hit throws it back
  FIELD(int, coins, 1)
  FIELD(bool, isBoss)
  bool operator==(const RottenPlan&) const = default;
};

struct WavePlan {
  Q_GADGET
  FIELD(QString, rotten)
  FIELD(float, from)    // s since the run began
  FIELD(float, until)   // s
  FIELD(int, count, 1)  // in that time
  FIELD(int, sides, 4)  // 1: all come from the same side
  bool operator==(const WavePlan&) const = default;
};

// One of three to choose from at each new level.
struct GiftPlan {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, text)
  FIELD(QString, icon)
  FIELD(int, rarity, 1)
  FIELD(int, most, 5)     // times one can take it
  FIELD(float, heals)     // share of the health
  FIELD(NumberMap, adds)  // to fields of the hero
  FIELD(NumberMap, times)
  bool operator==(const GiftPlan&) const = default;
};

using RottenMap = QMap<QString, RottenPlan>;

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

struct FieldPlan {
  Q_GADGET
  FIELD(float, seconds, 90)  // till dawn
  FIELD(int, mostAtOnce, 200)
  FIELD(HeroPlan, hero)
  FIELD(RottenMap, rotten)
  FIELD(QList<WavePlan>, waves)
  FIELD(QList<GiftPlan>, gifts)
  FIELD(QList<float>, goldenEggs)  // s in which one is laid
  FIELD(int, firstLevel, 6)        // coins
  FIELD(float, nextLevel, 1.3f)    // times as many for each further one
  FIELD(float, width, 30)          // m
  FIELD(float, depth, 22)
  FIELD(QList<PathPlan>, paths)
  FIELD(QList<BedPlan>, beds)
  FIELD(QList<PropPlan>, props)

  QString Fault() const;
};
