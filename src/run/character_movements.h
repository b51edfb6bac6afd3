// How a hero's model moves, as data: its clips, and what of them is used.
#pragma once
#include "asset.h"
#include "character_animation.h"

struct CharacterMovements {
  Q_GADGET
  FIELD(bool, useAnimationFsm, true)
  FIELD(AvatarMask, upperBodyMask, AvatarMask::UpperBody)  // where a clip has none of its own
  FIELD(bool, useRuntimeMaskLayer, true)                   // any clip can be laid over running legs
  FIELD(bool, useShowcaseAnim, true)
  FIELD(AnimClipData, showcaseAnim, {{"ShowOff"}})
  FIELD(bool, useVictoryAnim, true)
  FIELD(AnimClipData, victoryAnim, {{"Cheer"}})
  FIELD(DirectionalAnimSet, idleSet, {{{"Idle"}}})
  FIELD(DirectionalAnimSet, moveSet, DirectionalAnimSet::Running())
  FIELD(SkillAnimData, attack, {{"Chop"}}, true)
  FIELD(AnimClipData, receiveDamage, {{"Flinch"}})
  FIELD(AnimClipData, death, {{"Topple"}})
  FIELD(QList<SkillAnimData>, skillAnimations)  // by the number of the skill
  bool operator==(const CharacterMovements&) const = default;
};

// What heroes and skins name as their model.
struct CharacterModelData {
  Q_GADGET
  FIELD(QString, figure)
  FIELD(Asset<CharacterMovements>, movements)
  bool operator==(const CharacterModelData&) const = default;

  QString Fault() const;

  static QList<Asset<CharacterModelData>> All();                // as they are in the files
  static Asset<CharacterModelData> Named(const QString& name);  // none: no model is called so
};
