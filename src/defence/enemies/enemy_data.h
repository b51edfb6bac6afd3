// What the enemies of a base can do besides walking and biting: data/enemies.json, under their names in
// data/monsters. Lengths are metres, times seconds. Damage is what it is worth in the first night.
#pragma once
#include "enemy_archetype.h"
#include "hazard_data.h"

namespace enemies {
Q_NAMESPACE
enum class AbilityKind : quint8 {
  HuevosDelCielo,  // a rain on its goal
  RafagaDePlumas,  // a row of feathers across the way to it
  Revolcon,        // rolls twice where it stands, and mends itself
  NubeToxica,      // a cloud that goes with it
  Caparazon,       // draws back into its shell
  SaltoEmboscada,  // leaps
};
Q_ENUM_NS(AbilityKind)
}  // namespace enemies
using enemies::AbilityKind;

// How one sees and hears that it begins.
struct DeedSigns {
  Q_GADGET
  FIELD(int, animation, -1)  // place in its skillAnimations; -1: none
  FIELD(EffectName, effect)
  FIELD(SoundName, audio)
  bool operator==(const DeedSigns&) const = default;
};

// What it throws or spits.
struct EnemyShot {
  Q_GADGET
  FIELD(Asset<MonsterShotData>, look)
  FIELD(float, size, 1)
  FIELD(EffectName, burst)
  FIELD(float, burstSize, 1)
  FIELD(SoundName, audio)  // when it bursts
  bool operator==(const EnemyShot&) const = default;
};

struct EnemyChargeData {
  Q_GADGET
  FIELD(bool, enable)
  FIELD(float, minDistance, 2.5f)  // to the edge of its goal
  FIELD(float, maxDistance, 9)
  FIELD(float, speedMultiplier, 2.6f)
  FIELD(float, duration, 1.1f)
  FIELD(float, cooldown, 6)
  FIELD(float, structureImpactMultiplier, 1)
  FIELD(DeedSigns, signs)
  bool operator==(const EnemyChargeData&) const = default;
};

struct EnemySporeData {
  Q_GADGET
  FIELD(bool, enable)
  FIELD(float, range, 14)
  FIELD(float, interval, 7)
  FIELD(float, radius, 3.5f)
  FIELD(float, damage, 60)
  FIELD(float, flightSpeed, 10)
  FIELD(float, firstDelay, 3)
  FIELD(EnemyShot, shot)
  FIELD(DeedSigns, signs)
  bool operator==(const EnemySporeData&) const = default;
};

struct EnemySummonData {
  Q_GADGET
  FIELD(TemplateName, summonTemplate)  // none: it calls nobody
  FIELD(int, perCast, 2)
  FIELD(int, maxSummons, 4)
  FIELD(float, interval, 9)
  FIELD(float, firstDelay, 3)
  FIELD(float, spread, 1.8f)
  FIELD(DeedSigns, signs)
  bool operator==(const EnemySummonData&) const = default;
};

struct EnemyAuraData {
  Q_GADGET
  FIELD(bool, enable)
  FIELD(float, radius, 6)
  FIELD(float, interval, 4)
  FIELD(float, heal, 40)
  FIELD(float, speedMultiplier, 1.3f)
  FIELD(float, speedSeconds, 3)
  FIELD(float, firstDelay, 2)
  FIELD(DeedSigns, signs)
  bool operator==(const EnemyAuraData&) const = default;
};

struct EnemyAbilityData {
  Q_GADGET
  FIELD(AbilityKind, kind)
  FIELD(float, range, 10)  // to the edge of its goal
  FIELD(float, minRange)
  FIELD(float, interval, 9)
  FIELD(float, firstDelay, 3)
  FIELD(float, delay, .5f)  // of its wind-up
  FIELD(float, damage, 40)
  FIELD(float, radius, 2)
  FIELD(int, count, 4)            // of what it throws, or of the blows of a cloud
  FIELD(float, duration, 2.5f)    // of a shell or a cloud
  FIELD(float, heal, .08f)        // share of its health, for each roll
  FIELD(float, shieldBlock, .8f)  // share of each hit that a shell takes back
  FIELD(QString, color, "#F2E6B3")
  FIELD(EnemyShot, shot)
  FIELD(EffectName, strike)    // of each blow,
  FIELD(float, strikeSize, 1)  // so large
  FIELD(SoundName, strikeAudio)
  FIELD(DeedSigns, signs)
  bool operator==(const EnemyAbilityData&) const = default;
};

// What is left of its spell when it falls: those around it turn on each other.
struct LastCurse {
  Q_GADGET
  FIELD(float, radius)  // 0: nothing
  FIELD(float, seconds, 4)
  bool operator==(const LastCurse&) const = default;
};

struct EnemyData {
  Q_GADGET
  FIELD(EnemyArchetype, archetype)
  FIELD(float, structureDamageMultiplier, 1)
  FIELD(float, attackRange, 6)
  FIELD(float, projectileSpeed, 9)
  FIELD(float, flyHeight, 1.6f)
  FIELD(float, dodgeChance, .3f)  // of one that flies, for each shot of a tower
  FIELD(QString, tint, "#FFFFFF")
  FIELD(QString, wake)  // particles that it always gives off; none: nothing
  FIELD(EnemyShot, spit)
  FIELD(EnemyChargeData, charge)
  FIELD(EnemySporeData, spores)
  FIELD(EnemySummonData, summons)
  FIELD(EnemyAuraData, aura)
  FIELD(QList<EnemyAbilityData>, abilities)
  FIELD(LastCurse, lastCurse)
  bool operator==(const EnemyData&) const = default;

  QString Fault() const;

  static const EnemyData* Of(const QString& monster);  // none: it only walks and bites
};
