// The button of a hero who attacks by hand: a tap fires a shot that he aims by himself, a drag aims it, and a drag
// that comes back to the middle fires nothing.
#pragma once
#include "skill_joystick.h"

class AttackJoystick : public SkillJoystick {
 public:
  static constexpr float tapDeadZone = .2f;  // of a full push

  int shots = 0;  // that it has fired: the button gives way with each

  AttackJoystick() { skillIndex = -1; }

 protected:
  void OnPointerDown() override;
  void OnDrag(Vector3 way) override;
  void OnPointerUp() override;

 private:
  bool hasLeftDeadZone = false;
};
