#include "skill_hands.h"

#include "character_entity.h"
#include "input.h"
#include "views.h"

namespace {

constexpr double tap = .2;  // s; who holds a key longer aims

// Where the mouse points to, as a stick would say it.
Vector3 WayToMouse(const CharacterEntity& hero, int skill) {
  const auto mouse = input->pointers.find(Input::mouse);
  const Ref<CameraView> view = CameraView::Named();
  if (mouse == input->pointers.end() || !view) return {};
  const Vector3 point = view->Seen().OnGround(input->ShareOfWindow(mouse->second.position));
  return hero.WorldPointToAimInput(point, skill);
}

}  // namespace

Qt::Key SkillHands::KeyOf(int skill) {
  constexpr Qt::Key keys[] = {Qt::Key_F, Qt::Key_Q, Qt::Key_E, Qt::Key_R, Qt::Key_T};
  return keys[skill + 1];
}

void SkillHands::Update() {
  CharacterEntity& hero = *object().Find<CharacterEntity>();
  if (!hero.characterData) return;
  const int skills = std::min<int>(int(hero.characterData->skills.size()), mostSkills);
  for (int skill = hero.IsManualAttack() ? CharacterEntity::AutoAttackSkillIndex : 0; skill < skills; ++skill)
    Follow(hero, skill);
}

void SkillHands::Follow(CharacterEntity& hero, int skill) {
  const Stick& stick = input->sticks[StickOf(skill)];
  const Qt::Key key = KeyOf(skill);
  const bool isAttack = skill == CharacterEntity::AutoAttackSkillIndex;
  if (stick.pressed || input->keys.Pressed(key)) {
    aim = {skill, {}, real().now};
    hero.SetDirectionalAimActive(true, skill, false);
    if (isAttack) hero.AttackManual({}, true);
  }
  if (!aim || aim->skill != skill) return;
  if (stick.held || input->keys.Held(key)) {
    const bool isByMouse = !stick.held && real().now - aim->begun > tap;
    aim->way = isByMouse ? WayToMouse(hero, skill) : Vector3{stick.way.x(), 0, stick.way.y()};
    hero.UpdateDirectionalAim(aim->way, skill);
    if (isAttack) hero.AttackManual(aim->way, false);  // as quickly as he can
    return;
  }
  const bool isUsed = isAttack || hero.UseSkill(skill, aim->way);
  hero.SetDirectionalAimActive(false, skill, isUsed);
  aim.reset();
}
