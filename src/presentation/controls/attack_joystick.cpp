#include "attack_joystick.h"

#include "character_entity.h"

// An empty magazine doesn't stop it: the hero tells of that when he is to fire.
void AttackJoystick::OnPointerDown() {
  if (characterEntity->IsDead() || !characterEntity->IsManualAttack()) return;
  hasLeftDeadZone = false;
  BeginAim();
}

void AttackJoystick::OnDrag(Vector3 way) {
  SkillJoystick::OnDrag(way);
  hasLeftDeadZone |= FlatLength(way) >= tapDeadZone;
}

void AttackJoystick::OnPointerUp() {
  const bool isAimed = FlatLength(inputVector) >= tapDeadZone;
  if (!isAimed && hasLeftDeadZone) return CancelAim();
  shots += EndAimWithCast(isAimed ? inputVector : Vector3());
}
