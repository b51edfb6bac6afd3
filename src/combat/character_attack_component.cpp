#include "character_attack_component.h"

#include "audio_manager.h"
#include "character_entity.h"
#include "event_bus.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "hero_auto_attack.h"
#include "hero_hit.h"
#include "run_layers.h"

namespace {

constexpr float quickest = .05f;    // s between attacks
constexpr float looksAgain = .15f;  // s
constexpr float denialPause = .2f;  // s: one isn't told more often
constexpr Vector3 hand{0, .7f, 0};  // m
constexpr float swing = .5f;        // cosine: a blow reaches so far to both sides

}  // namespace

void CharacterAttackComponent::Awake() { characterOwner = object().Find<CharacterEntity>(); }

void CharacterAttackComponent::Initialize(const Asset<CharacterData>& data) {
  characterData = data;
  RefillAmmo();
  ResumeAutoAttack();
}

AttackControlMode CharacterAttackComponent::AttackControl() const {
  AttackControlMode mode = characterData ? characterData->attackControl : AttackControlMode::Inherit;
  if (mode == AttackControlMode::Inherit) mode = GameInstance::Singleton->defaultAttackControl;
  return mode == AttackControlMode::Inherit ? AttackControlMode::Automatic : mode;
}

float CharacterAttackComponent::AttackInterval() const {
  return std::max(characterOwner->GetCurrentAttackSpeed(), quickest);
}

float CharacterAttackComponent::ManualAttackCooldownRemaining() const {
  return float(std::max(nextAttack - match().now, 0.));
}

Ref<GameObject> CharacterAttackComponent::FindNearestTarget() const {
  Ref<GameObject> nearest;
  if (const auto& run = *GameplayManager::Singleton) {
    for (const auto* all : {&run->ActiveMonstersList, &run->ActiveBoxesList}) {
      for (const Ref<GameObject>& one : *all) {
        const auto distance = [&](const Ref<GameObject>& to) {
          return Distance(to->Position(), object().Position());
        };
        if (one && one->IsActive() && (!nearest || distance(one) < distance(nearest))) nearest = one;
      }
    }
  }
  return nearest;
}

bool CharacterAttackComponent::CanAttack() const {
  return characterData && characterData->autoAttack && characterOwner->HasInput() && !game().paused &&
         !characterOwner->IsDead() && !characterOwner->IsStunned() && characterOwner->CanAutoAttack();
}

void CharacterAttackComponent::Update() {
  Recharge();
  if (!attacksByItself || AttackControl() != AttackControlMode::Automatic) return;
  if (match().now < nextAttack || !CanAttack()) return;
  const Ref<GameObject> target = FindNearestTarget();
  const float reach = HeroAutoAttack::Reach(characterData->autoAttack->isMelee);
  const bool isNear = target && FlatDistance(target->Position(), object().Position()) <= reach;
  nextAttack = match().now + (isNear ? AttackInterval() : looksAgain);
  if (isNear) Attack();
}

void CharacterAttackComponent::Attack() {
  const Ref<GameObject> target = CanAttack() ? FindNearestTarget() : Ref<GameObject>();
  if (target) Fire(target->Position() - object().Position());
}

bool CharacterAttackComponent::AttackManual(Vector3 aim, bool notifyWhenEmpty) {
  if (AttackControl() == AttackControlMode::Automatic || !CanAttack()) return false;
  if (!HasAmmo()) {
    if (notifyWhenEmpty && match().now >= nextDenial) {
      nextDenial = match().now + denialPause;
      EventBus::Publish(PlayerAttackDeniedEvent{characterOwner, AttackDeniedReason::NoAmmo});
    }
    return false;
  }
  if (match().now < nextAttack) return false;
  nextAttack = match().now + (UsesAmmo() ? std::max(characterData->ammoShotInterval, quickest) : AttackInterval());
  if (UsesAmmo()) {
    --currentAmmo;
    PublishAmmo();
  }
  const Ref<GameObject> target = FlatLength(aim) > .1f ? Ref<GameObject>() : FindNearestTarget();
  Fire(target ? target->Position() - object().Position() : aim);
  return true;
}

void CharacterAttackComponent::Fire(Vector3 direction) {
  const Vector3 flat = Normalized({direction.x, 0, direction.z});
  const Vector3 ahead = object().WorldPlace().rotation * Vector3{0, 0, 1};
  Launch(flat == Vector3() ? ahead : flat).Detach();
}

Task<> CharacterAttackComponent::Launch(Vector3 direction) {
  constexpr float looksThere = .3f;  // s
  const Asset<SkillData> skill = characterData->autoAttack;
  characterOwner->PlayAttack();
  characterOwner->ApplyRotateCharacterModel(direction, looksThere);
  characterOwner->RPC_ApplyRotateCharacterModel(direction, looksThere);
  if (skill->spawnAudio) AudioManager::Singleton->PlayAudio(skill->spawnAudio.name, "vfx", object().Position());
  if (skill->delayToLaunch > 0) co_await match().Wait(skill->delayToLaunch);
  if (characterOwner->IsDead() || skill->skillLevels.isEmpty()) co_return;
  const SkillLevel level =
      skill->skillLevels[std::min<int>(GetSkillLevelIndex(skill), skill->skillLevels.size() - 1)];
  if (skill->isMelee) {
    Strike(direction, level);
  } else {
    HeroShot::Fly({characterOwner, skill, level}, object().Position() + hand, direction);
  }
}

void CharacterAttackComponent::Strike(Vector3 direction, const SkillLevel& level) {
  const HeroHit hit{characterOwner, characterData->autoAttack, level};
  const Vector3 from = object().Position() + hand;
  for (const Ref<Collider>& near : game().physics.InBall(
           from, HeroAutoAttack::MeleeReach, {.layers = 1 << layers::monsters | 1 << layers::standing})) {
    const Vector3 way = near->object().Position() - object().Position();
    const Ref<HitTarget> target = near->object().FindAbove<HitTarget>();
    if (target && target->CanBeHit() && Dot(Normalized({way.x, 0, way.z}), direction) >= swing) hit.Deal(target);
  }
}

int CharacterAttackComponent::MaxAmmo() const {
  return characterData ? std::max(characterData->ammoCharges, 1) : 1;
}

void CharacterAttackComponent::RefillAmmo() {
  currentAmmo = MaxAmmo();
  rechargeProgress = 0;
  PublishAmmo();
}

// One shot after the other.
void CharacterAttackComponent::Recharge() {
  if (!characterData || !UsesAmmo() || currentAmmo >= MaxAmmo() || characterOwner->IsDead()) return;
  const float own = characterData->ammoRechargeSeconds;
  rechargeProgress += match().delta / (own > 0 ? std::max(own, quickest) : AttackInterval());
  if (rechargeProgress < 1) return;
  rechargeProgress = 0;
  ++currentAmmo;
  PublishAmmo();
}

void CharacterAttackComponent::PublishAmmo() {
  EventBus::Publish(PlayerAmmoChangedEvent{characterOwner, currentAmmo, MaxAmmo(), rechargeProgress});
}

int CharacterAttackComponent::GetSkillLevelIndex(const Asset<SkillData>& skill) const {
  const auto& run = *GameplayManager::Singleton;
  return run && run->character == characterOwner ? run->GetBaseSkillLevel(skill) : 0;
}

void CharacterAttackComponent::ApplySkillPerk(const Asset<SkillPerkData>& perk, bool /*isReplica*/) {
  if (!skillsPerkData.contains(perk)) skillsPerkData.append(perk);
}
