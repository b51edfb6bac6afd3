#include "player_weapon_manager.h"

#include "aim.h"
#include "character_entity.h"

void PlayerWeaponManager::InitiateAttackSequence(const Asset<SkillData>& skill,
                                                 const Ref<CharacterEntity>& attacker, Vector3 direction,
                                                 const Ref<GameObject>& target, bool isReplica) {
  if (isAttacking) OnAnimationEnd();
  currentSkillData = skill;
  ownerEntity = attacker;
  attackDirection = HasDirection(direction) ? direction : object().WorldPlace().rotation * Vector3{0, 0, 1};
  attackTarget = target;
  isReplicaAttack = isReplica;
  isAttacking = true;
  ShowWeapon();
  const Ref<Animator>& animator = CharacterAnimator();
  if (animator && !skill->animationTriggerName.isEmpty())
    return animator->SetTrigger(skill->animationTriggerName.toStdString());
  OnAnimationFire();
  OnAnimationEnd();
}

void PlayerWeaponManager::ShowWeapon() {
  if (mainWeaponModel) mainWeaponModel->SetActive(!currentSkillData->weaponModelPrefab);
  if (!currentSkillData->weaponModelPrefab) return;
  const bool isLeft = currentSkillData->handAnchor == HandAnchor::Left && weaponAnchorL;
  currentActiveAnchor = isLeft && !currentSkillData->isDualWield ? weaponAnchorL : weaponAnchorR;
  const auto show = [this](const Ref<GameObject>& anchor, const char* suffix) {
    const Ref<GameObject> weapon = GetOrInstantiateWeapon(anchor, suffix);
    if (weapon) weapon->SetActive(true);
  };
  show(currentActiveAnchor, currentSkillData->isDualWield ? "_R" : "");
  if (currentSkillData->isDualWield) show(weaponAnchorL, "_L");
}

Ref<GameObject> PlayerWeaponManager::GetOrInstantiateWeapon(const Ref<GameObject>& anchor,
                                                            const std::string& suffix) {
  const Template* const what = Template::Named(currentSkillData->weaponModelPrefab.name.toStdString());
  if (!what || !anchor) return {};
  Ref<GameObject>& weapon = weaponInstanceCache[what->name + suffix];
  if (!weapon) {
    weapon = what->CreateInactive();
    weapon->name = what->name + suffix;
  }
  if (weapon->Parent() != anchor) weapon->SetParent(anchor);
  weapon->local = {};
  return weapon;
}

// Other clips tell the same: only those of an attack count.
void PlayerWeaponManager::OnAnimationEvent(std::string_view name) {
  if (name == "Fire") OnAnimationFire();
  if (name == "End") OnAnimationEnd();
}

void PlayerWeaponManager::OnAnimationFire() {
  if (isAttacking && ownerEntity) ExecuteProjectileSpawn();
}

void PlayerWeaponManager::OnAnimationEnd() {
  if (!std::exchange(isAttacking, false)) return;
  for (const auto& [name, weapon] : weaponInstanceCache)
    if (weapon) weapon->SetActive(false);
  currentActiveAnchor = {};
  if (mainWeaponModel) mainWeaponModel->SetActive(true);
}

// Evenly to both sides of where he strikes.
void PlayerWeaponManager::ExecuteProjectileSpawn() const {
  constexpr float anglePerShot = 20, usualSpread = 15;  // degrees
  const AttackModifiers mods = ownerEntity->GetCurrentAttackModifiers();
  const int shots = std::max(currentSkillData->shots, 1) + mods.ExtraProjectiles;
  float spread = currentSkillData->angle;
  if (!(spread > 0)) spread = mods.ExtraProjectiles > 0 ? anglePerShot * float(shots) : usualSpread;
  const Ref<GameObject> from = currentActiveAnchor ? currentActiveAnchor : Ref<GameObject>(object());
  for (int i = 0; i < shots; ++i) {
    const float turn = shots > 1 ? spread * (float(i) / float(shots - 1) - .5f) : 0;
    const Vector3 direction = Rotation::Yaw(Radians(turn)) * attackDirection;
    ExecuteActualDamage({currentSkillData, from, direction, ownerEntity, isReplicaAttack}, attackTarget, mods);
  }
}

void PlayerWeaponManager::Update() {
  constexpr float quickness = 10;  // 1/s
  const Vector3 way = object().Position() - std::exchange(lastPosition, object().Position());
  const Ref<Animator>& animator = CharacterAnimator();
  if (!animator || !(time().delta > 0)) return;
  const float shown = animator->Float(speedParameterName), speed = Length(way) / time().delta;
  animator->SetFloat(speedParameterName, shown + (speed - shown) * std::min(time().delta * quickness, 1.f));
}

// Found anew when he gets another model.
const Ref<Animator>& PlayerWeaponManager::CharacterAnimator() {
  if (characterAnimator) return characterAnimator;
  const auto all = object().FindBelow<Animator>();
  if (!all.empty()) characterAnimator = all.front();
  return characterAnimator;
}
