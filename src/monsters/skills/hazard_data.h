// How monsters' shots and traps look and how far they reach: data/monster_shots.json and data/monster_traps.json.
// Each is a template of its name. Its place is on the ground; what flies, flies `height` above it.
#pragma once
#include "monster_trap_entity.h"

class DesignData;

struct HazardLook {
  Q_GADGET
  FIELD(float, radius, .25f)  // m: whom it touches
  FIELD(float, height)        // m
  FIELD(float, hop)           // m by which its figure bounces
  FIELD(QString, figure)
  FIELD(float, size, 1)  // of the figure
  FIELD(float, spin)     // degrees/s
  FIELD(Offset, spinAxis, 0, 1)
  FIELD(QStringList, particles)  // that it gives off
  FIELD(QString, trail)          // its colour
  FIELD(QString, mark)           // colour of what it covers of the ground
  FIELD(EffectName, effect)      // when it appears
  FIELD(float, effectSize, 1)
  FIELD(SoundName, sound)  // with it
  bool operator==(const HazardLook&) const = default;

  QString Fault() const;
};

struct MonsterShotData : HazardLook {
  Q_GADGET
  FIELD(float, activeSeconds)  // in which it feels anything; 0: as long as it lives
  FIELD(Asset<MonsterShotData>, explosionPrefab)
  bool operator==(const MonsterShotData&) const = default;
};

struct MonsterTrapData : HazardLook {
  Q_GADGET
  FIELD(TrapDefaults, defaults)
  bool operator==(const MonsterTrapData&) const = default;
};

const DesignData& ShippedHazards();
const Template* HazardTemplate(const TemplateName& name);  // none for no name; throws where nobody has it
