// What makes a monster a boss: phases that begin as its health falls, rage, and a thick skin.
#pragma once
#include "made_name.h"
#include "record.h"

struct BossPhase {
  Q_GADGET
  FIELD(float, hpBelow, .5f)                // share of its health at which the phase begins
  FIELD(float, moveSpeedMultiplier, 1.15f)  // these three hold in place of those of earlier phases
  FIELD(float, cooldownMultiplier, .85f)
  FIELD(float, damageMultiplier, 1.15f)
  FIELD(QList<int>, unlockSkills)     // places in its monsterSkills: not used before this phase
  FIELD(float, transitionTime, 1.4f)  // s in which it roars, and nothing hurts it
  FIELD(float, shockwaveRadius, 5)    // m; 0: none
  FIELD(float, shockwavePush, 3)      // m
  FIELD(float, shockwaveDamage)
  FIELD(TemplateName, addPrefab)  // whom it calls for help
  FIELD(int, addCount)
  FIELD(float, addRadius, 3)  // m
  FIELD(EffectName, effect)
  FIELD(SoundName, audio)
  bool operator==(const BossPhase&) const = default;

  QString Fault() const;
};

struct BossSettings {
  Q_GADGET
  FIELD(bool, enable)
  FIELD(float, skillGap, .35f)         // s between two skills, after their recovery
  FIELD(QList<BossPhase>, phases)      // in any order
  FIELD(int, transitionAnimation, -1)  // place in its skillAnimations, for a new phase and for rage; -1: none
  FIELD(float, enrageAfter)            // s of fight; 0: never
  FIELD(float, enrageSpeed, 1.3f)      // these three multiply those of the phase
  FIELD(float, enrageCooldown, .7f)
  FIELD(float, enrageDamage, 1.35f)
  FIELD(EffectName, enrageEffect)  // stays on it
  FIELD(SoundName, enrageAudio)
  FIELD(float, stunResistance, .5f)  // share by which stuns are shorter
  FIELD(float, stunImmunity, 2.5f)   // s after one, in which no other one takes
  FIELD(float, knockbackResistance, .8f)
  FIELD(float, slowResistance, .5f)
  FIELD(float, vulnerableDamageTaken, 1.5f)  // factor, while it is dazed by a wall
  FIELD(EffectName, vulnerableEffect)        // stays on it meanwhile
  FIELD(float, extraHpPerPlayer, .5f)        // share, for each hero after the first
  bool operator==(const BossSettings&) const = default;

  QString Fault() const;
};
