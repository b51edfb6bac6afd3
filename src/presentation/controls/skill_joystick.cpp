#include "skill_joystick.h"

#include "game.h"
#include "input.h"
#include "skill_input.h"

void SkillJoystick::Setup(const Ref<CharacterEntity>& entity) {
  CancelAim();
  characterEntity = entity;
}

float SkillJoystick::GetCurrentCooldown() const {
  return characterEntity ? CooldownLeft(*characterEntity, skillIndex) : 0;
}

float SkillJoystick::GetCooldownTime() const {
  return characterEntity ? BaseCooldown(*characterEntity, skillIndex) : 0;
}

// A thumb may have pressed and released, or released and pressed again, since the last frame.
void SkillJoystick::Update() {
  const Stick stick = input->sticks[StickName()];
  if (!characterEntity || (IsSkillInputBlocked() && !stick.held)) return CancelAim();
  if (IsSkillInputBlocked()) return;  // aiming continues afterwards
  if (isAiming && stick.justReleased && stick.justPressed) OnPointerUp();
  if (stick.justPressed) OnPointerDown();
  if (!isAiming) return;
  OnDrag({stick.lastDirection.x(), 0, stick.lastDirection.y()});
  if (!stick.held) stick.justReleased ? OnPointerUp() : CancelAim();
}

void SkillJoystick::OnPointerDown() {
  CharacterEntity& hero = *characterEntity;
  const Asset<SkillData> skill = SkillAt(hero, skillIndex);
  if (!skill || GetCurrentCooldown() > 0) return;
  if (IsAttackButton() && !hero.HasAmmo()) return;
  if (WarnIfManaMissing(hero, *skill)) return;
  IsCastAtOnce(*skill) ? void(Cast(hero, skillIndex, {})) : BeginAim();
}

void SkillJoystick::OnDrag(Vector3 offset) {
  inputVector = FlatLength(offset) < dragDeadZone ? Vector3() : offset;
  characterEntity->UpdateDirectionalAim(inputVector, skillIndex);
}

void SkillJoystick::OnPointerUp() {
  const Asset<SkillData> skill = SkillAt(*characterEntity, skillIndex);
  if (!skill || WarnIfManaMissing(*characterEntity, *skill)) return CancelAim();
  EndAimWithCast(inputVector);
}

void SkillJoystick::BeginAim() {
  isAiming = true;
  inputVector = {};
  characterEntity->SetDirectionalAimActive(true, skillIndex, false);
}

void SkillJoystick::CancelAim() {
  if (std::exchange(isAiming, false) && characterEntity)
    characterEntity->SetDirectionalAimActive(false, skillIndex, false);
}

bool SkillJoystick::EndAimWithCast(Vector3 aim) {
  isAiming = false;
  return Cast(*characterEntity, skillIndex, aim);
}
