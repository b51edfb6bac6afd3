// The button of a skill, which is a stick too: pressing shows the aim, dragging turns it, letting go casts. A tap
// leaves the aim to the hero. It follows the stick that the screen calls `StickName()`.
#pragma once
#include "component.h"
#include "skill_data.h"
#include "vector.h"

class CharacterEntity;

class SkillJoystick : public Component {
 public:
  static constexpr float tremor = .12f;  // of a full push: a thumb that stays within it hasn't moved

  int skillIndex = 0;  // below 0: the basic attack

  virtual void Setup(const Ref<CharacterEntity>& entity);

  QString StickName() const { return "skill" + QString::number(skillIndex); }
  bool IsAttackButton() const { return skillIndex < 0; }
  float GetCurrentCooldown() const;  // s that are left; the hero keeps them, however he cast it
  float GetCooldownTime() const;     // s

  void Update() override;
  void OnDisable() override { CancelAim(); }

 protected:
  virtual void OnPointerDown();
  virtual void OnDrag(Vector3 way);  // only while it aims, as the next
  virtual void OnPointerUp();

  void BeginAim();
  void CancelAim();
  bool EndAimWithCast(Vector3 aim);

  Ref<CharacterEntity> characterEntity;
  Vector3 inputVector;  // seen from above, no longer than 1

 private:
  bool isAiming = false;
};
