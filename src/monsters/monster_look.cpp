#include "monster_look.h"

#include <cmath>

#include "audio_manager.h"
#include "character_animation_fsm.h"
#include "damage_popup.h"
#include "event_bus.h"
#include "game_effects_manager.h"
#include "marks.h"
#include "model.h"
#include "monster_entity.h"
#include "particles.h"
#include "signs.h"

namespace {

constexpr float bob = .12f, bobRate = 4;  // m up and down, rad/s
constexpr float climbRate = 4;            // 1/s, to its height, and down when it is stunned or dead

}  // namespace

void MonsterLook::Awake() {
  monster = object().Find<MonsterEntity>();
  movement = object().Find<MonsterMovementComponent>();
  fsm = object().Find<CharacterAnimationFSM>();
}

void MonsterLook::OnEnable() {
  EventBus::Subscribe<&MonsterLook::OnEnemyTargeted>(*this);
  Clear();
}

void MonsterLook::OnDisable() {
  EventBus::Unsubscribe<&MonsterLook::OnEnemyTargeted>(*this);
  Clear();
}

void MonsterLook::Clear() {
  isAlive = isBlinking = false;
  status = 0;
  for (Ref<GameObject>& sign : signs) GameEffectsManager::ReleaseEffect(std::exchange(sign, {}));
  if (model) model->paint = {};
  if (bar) bar->SetEnabled(false);
  if (targetIndicator) targetIndicator->SetEnabled(false);
}

Ref<Animator> MonsterLook::GetAnimator() const { return model->object().Find<Animator>(); }

bool MonsterLook::TryGetSkill(int index, SkillAnimData& found) const {
  found = data->skillAnimations.value(index);
  return index >= 0 && index < data->skillAnimations.size();
}

Vector3 MonsterLook::Head() const { return model->object().Position() + Vector3{0, model->Height(), 0}; }

void MonsterLook::Hatch() {
  Clear();
  isAlive = true;
  hatchedAt = time().now;
  model->object().local.position = {};
  ShowHealth(monster->GetCurrentHP() / monster->GetMaxHP());
  if (!fsm) return;
  fsm->PlayRevive();
  GetAnimator()->Play("Spawn");
}

void MonsterLook::PlayAttack() {
  if (fsm) fsm->PlayAttack();
}

void MonsterLook::PlaySkill(int index) {
  if (fsm && index >= 0 && index < data->skillAnimations.size()) fsm->PlaySkill(index);
}

void MonsterLook::Flinch() {
  if (fsm && data->playHitAnim) fsm->PlayReceiveDamage();
}

void MonsterLook::Fall() {
  Clear();
  if (fsm) fsm->PlayDeath();
  const Vector3 place = object().Position();
  if (const auto splash = GameEffectsManager::SpawnEffect(data->deathEffect, place))
    splash->local.scale = object().local.scale;
  if (data->deathAudio) AudioManager::Singleton->PlayAudio(data->deathAudio.name, "vfx", place);
}

void MonsterLook::ShowHit(int amount, bool critical) const {
  const Vector3 place = Head() - Vector3{0, .3f, .2f};
  Burst(critical ? "heavy_hit" : "hit", place);
  AudioManager::Singleton->PlayAudio(critical ? "critical" : "hit-soft", "vfx", place);
  DamagePopup::Show(amount, Head(), critical);
}

void MonsterLook::ShowHealth(float share) {
  bar->share = share;
  if (isAlive && share < 1) bar->SetEnabled(true);
}

void MonsterLook::ShowStatus(StatusBits next) {
  status = next;
  Wear(Sign::Slowed, Shows(StatusEffectKind::Slow));
  Wear(Sign::Stunned, Shows(StatusEffectKind::Stun));
  Wear(Sign::Burning, Shows(StatusEffectKind::Dot));
}

EffectName MonsterLook::EffectOf(Sign sign) const {
  static const EffectName ofStatus[] = {{{"slowed"}}, {{"stunned"}}, {{"burning"}}};
  if (sign == Sign::Enraged) return data->bossSettings.enrageEffect;
  if (sign == Sign::Vulnerable) return data->bossSettings.vulnerableEffect;
  return ofStatus[int(sign)];
}

void MonsterLook::Wear(Sign sign, bool on) {
  if (on == Wears(sign)) return;
  Ref<GameObject>& worn = signs[int(sign)];
  if (!on) return GameEffectsManager::ReleaseEffect(std::exchange(worn, {}));
  worn = GameEffectsManager::SpawnEffect(EffectOf(sign), object().Position(), {}, object());
}

// In whole turns of colour and none.
void MonsterLook::PlayFlashEffect(Colour colour, float duration) {
  if (!isAlive) return;
  const double turn = 2. * data->effectFlashInterval;
  isBlinking = true;
  blinkColour = colour;
  blinkBegun = time().now;
  blinkUntil = blinkBegun + std::ceil(duration / turn) * turn;
  Blink();
}

void MonsterLook::Blink() {
  isBlinking = time().now < blinkUntil;
  const bool isLit = isBlinking && std::fmod((time().now - blinkBegun) / data->effectFlashInterval, 2) < 1;
  model->paint.tint = isLit ? blinkColour : Colour();
}

void MonsterLook::OnEnemyTargeted(const EnemyTargetEvent& event) {
  targetIndicator->SetEnabled(isAlive && event.Target && &*event.Target == &*monster);
}

void MonsterLook::LateUpdate() {
  if (isBlinking) Blink();
  if (data->hoverHeight > 0) Hover();
  if (isAlive && fsm && time().now - hatchedAt > data->delayToMoveAfterSpawn) Stride();
}

void MonsterLook::Stride() {
  const Vector3 way = object().local.rotation.Inverse() * movement->WorldVelocity();
  fsm->SetMove(way.x / data->stats.baseMoveSpeed, way.z / data->stats.baseMoveSpeed);
}

// One that besieges from the air is up there itself.
void MonsterLook::Hover() {
  const bool flies = isAlive && !Shows(StatusEffectKind::Stun) && !monster->IsFlying();
  const float wanted = flies ? data->hoverHeight + bob * std::sin(float(time().now - hatchedAt) * bobRate) : 0;
  float& height = model->object().local.position.y;
  height += (wanted / data->size - height) * std::min(1.f, climbRate * time().delta);
}
