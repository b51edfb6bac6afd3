// Skills and the attack by keyboard and mouse. A skill's key shows its aim, which follows the mouse while the key
// is held; letting go casts. The attack fires at the mouse while its button is held, or once for each press of its
// key, and then the hero aims. What is held through a pause goes on after it.
#pragma once
#include <QList>
#include <QString>
#include <set>

#include "component.h"
#include "vector.h"

class CharacterEntity;

struct SkillKeyMapping {
  int skillIndex = 0;  // -1: the attack
  QList<Qt::Key> keyboardKeys;
  QList<Qt::MouseButton> mouseButtons;
};

class PCSkillController : public Component {
 public:
  QList<SkillKeyMapping> skillKeyMappings{{-1, {Qt::Key_Space}, {Qt::LeftButton}},
                                          {0, {Qt::Key_Q}, {Qt::RightButton}},
                                          {1, {Qt::Key_E}, {}},
                                          {2, {Qt::Key_R}, {}},
                                          {3, {Qt::Key_F}, {}}};
  float delayToNextSkill = .3f;  // s after the press of one skill in which that of another is ignored

  void Setup(const Ref<CharacterEntity>& entity);

  float GetCurrentCooldown(int skillIndex) const;  // s that are left; 0 for a skill without a mapping
  float GetCooldownTime(int skillIndex) const;     // s
  QString GetAttackInputLabel() const;             // its button rather than its key
  QString KeyHintFor(int skillIndex) const;        // its key rather than its button

  void Update() override;
  void OnDisable() override { CancelAims(); }

 private:
  const SkillKeyMapping* MappingOf(int skillIndex) const;
  Vector3 MouseAim(int skillIndex) const;

  void FollowSkill(int place);  // of its mapping
  void Activate(int place);
  void FollowAttack(const SkillKeyMapping& mapping);
  void EndAttackAim(bool hasFired);
  void CancelAims();

  Ref<CharacterEntity> characterEntity;
  std::set<int> aiming;    // places of mappings
  double nextSkillAt = 0;  // s of the match
  bool isAttackHeld = false, hasFiredWhileHeld = false;
  bool wasInterrupted = false;  // who holds the button when the fight goes on means to attack
};
