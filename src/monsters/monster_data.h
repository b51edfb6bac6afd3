// The kinds of monsters. Each has a template of its name.
#pragma once
#include <deque>

#include "asset.h"
#include "character_animation.h"
#include "stat_type.h"
#include "template.h"

struct MonsterData {
  Q_GADGET
  FIELD(QString, monsterName)  // shown of bosses
  FIELD(QString, figure)
  FIELD(float, size, 1)
  FIELD(float, radius, .4f)  // m, as large as it is
  FIELD(float, weight, 1)    // the heavier, the less stops it
  FIELD(CharacterStats, stats)
  FIELD(float, reach, .5f)                  // m between it and whom it strikes
  FIELD(float, aimTime, .35f)               // s in which one can still get away
  FIELD(float, attackCooldown, .8f)         // s
  FIELD(float, delayToMoveAfterSpawn, .7f)  // s
  FIELD(float, destroyDelay, .9f)           // s from its death until it is gone
  FIELD(bool, isFinalBoss)
  FIELD(AnimClipData, spawn, {{"Hatch"}})
  FIELD(DirectionalAnimSet, idleSet, {{{"Idle"}}})
  FIELD(DirectionalAnimSet, moveSet, DirectionalAnimSet::Running())
  FIELD(SkillAnimData, attack, {{"Bite"}})
  FIELD(AnimClipData, receiveDamage, {{"Flinch"}})
  FIELD(AnimClipData, death, {{"BlownAway"}})
  bool operator==(const MonsterData&) const = default;

  void Complete();  // it strikes when its clip does
  QString Fault() const;

  static QList<Asset<MonsterData>> All();                // as they are in the files
  static Asset<MonsterData> Named(const QString& name);  // throws for a name that nobody has
};
