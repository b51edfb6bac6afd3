#include "monster_entity.h"

#include "audio_manager.h"
#include "character_animation_fsm.h"
#include "drop_pool.h"
#include "event_bus.h"
#include "game_effects_manager.h"
#include "gameplay_manager.h"
#include "marks.h"
#include "model.h"
#include "monster_pool.h"
#include "monster_status.h"
#include "particles.h"
#include "signs.h"

namespace {

constexpr float heavy = 3;       // weight of those whose blows nobody stops
constexpr float shaken = .34f;   // s for which a hit keeps a light one from striking
constexpr float widest = 5;      // m beside the hero that it aims at from afar
constexpr float patience = .5f;  // s: who takes aim for longer shows where
constexpr float scatter = 1.2f;  // m round it, where what it leaves lies

float RadiusOf(const CharacterEntity& hero) { return hero.object().Find<CapsuleCollider>()->radius; }

}  // namespace

void MonsterEntity::Awake() {
  health = object().Find<MonsterHealth>();
  status = object().Find<MonsterStatus>();
  walker = object().Find<Walker>();
  animator = object().Find<Animator>();
  fsm = object().Find<CharacterAnimationFSM>();
  health->OnDeath.Add<&MonsterEntity::OnDeath>(*this);
  health->OnReplicaDeath.Add<&MonsterEntity::OnDied>(*this);
}

void MonsterEntity::OnEnable() {
  isSpawned = false;
  EventBus::Subscribe<&MonsterEntity::OnEnemyTargeted>(*this);
  targetIndicator->SetEnabled(false);
  warning->SetEnabled(false);
  if (const auto& run = *GameplayManager::Singleton) run->ActiveMonstersList.push_back(object());
}

void MonsterEntity::OnDisable() {
  EventBus::Unsubscribe<&MonsterEntity::OnEnemyTargeted>(*this);
  if (const auto& run = *GameplayManager::Singleton)
    std::erase(run->ActiveMonstersList, Ref<GameObject>(object()));
}

void MonsterEntity::StartConfigureMonster(int gold, int xp) {
  goldValue = gold;
  xpValue = xp;
  if (HasAuthority()) {
    NetGold = gold;
    NetXp = xp;
    NetConfigured = true;
  }
  Configure();
}

// A copy begins its life when it knows what it is worth, and only once.
void MonsterEntity::TryConfigureReplica() {
  if (HasAuthority() || !NetConfigured || isSpawned || !(health->NetHp > 0)) return;
  goldValue = NetGold;
  xpValue = NetXp;
  Configure();
}

void MonsterEntity::Configure() {
  health->Setup(data->stats);
  flank = Rotation::Yaw(game().random.Range(0.f, Radians(360))) * Vector3{0, 0, 1};
  object().Find<CapsuleCollider>()->SetEnabled(true);
  walker->SetEnabled(HasAuthority());
  isSpawned = true;
  since = match().now;
  if (HasAuthority()) Begin(Deed::Stands);
  fsm->PlayRevive();
  animator->Play("Spawn");
}

void MonsterEntity::OnAuthorityChanged() {
  if (!HasAuthority() || !isSpawned) return;
  health->AdoptReplicatedHp();
  walker->SetEnabled(true);
  Begin(Deed::Hunts);
}

void MonsterEntity::Begin(Deed next) {
  deed = next;
  since = match().now;
  walker->stopped = next != Deed::Hunts;
  if (next == Deed::Aims) fsm->PlayAttack();
}

void MonsterEntity::OnDeedChanged() {
  if (HasAuthority()) return;
  since = match().now;
  if (deed == Deed::Aims) fsm->PlayAttack();
}

Ref<CharacterEntity> MonsterEntity::NearestHero() const {
  Ref<CharacterEntity> nearest;
  float least = std::numeric_limits<float>::max();
  const auto& run = *GameplayManager::Singleton;
  if (!run) return nearest;
  for (const Ref<GameObject>& one : run->ActiveCharactersList) {
    if (!one || !one->IsActive()) continue;
    const float distance = FlatDistance(one->Position(), object().Position());
    if (distance >= least) continue;
    least = distance;
    nearest = one->Find<CharacterEntity>();
  }
  return nearest;
}

void MonsterEntity::Update() {
  if (!isSpawned || !HasAuthority()) return;
  walker->speed = status->IsHeld() ? 0 : data->stats.baseMoveSpeed * status->Pace();
  if (status->IsStunned()) return Begin(Deed::Hunts);  // what it was about to do is forgotten
  if (deed == Deed::Stands && DoingFor() < data->delayToMoveAfterSpawn) return;
  if (const Ref<CharacterEntity> hero = NearestHero()) return Hunt(*hero);
  walker->goal.reset();
}

void MonsterEntity::Hunt(CharacterEntity& hero) {
  const Vector3 way = hero.object().Position() - object().Position();
  walker->goal = hero.object().Position() + flank * std::clamp(FlatLength(way) - 2, 0.f, widest);
  const Vector3 ahead = deed == Deed::Hunts ? walker->Velocity() : way;
  if (FlatLength(ahead) > .2f) object().local.rotation = Rotation::Towards(ahead);

  const bool isNear = FlatLength(way) < data->radius + RadiusOf(hero) + data->reach;
  const bool isShaken = data->weight < heavy && match().now - health->LastHit() < shaken;
  switch (deed) {
    case Deed::Stands:
      return Begin(Deed::Hunts);
    case Deed::Hunts:
      if (isNear && !isShaken) Begin(Deed::Aims);
      return;
    case Deed::Aims:
      if (isShaken) return Begin(Deed::Hunts);
      if (DoingFor() > data->aimTime) Strike(hero, isNear);
      return;
    case Deed::Rests:
      if (DoingFor() > data->attackCooldown) Begin(Deed::Hunts);
      return;
  }
}

void MonsterEntity::Strike(CharacterEntity& hero, bool reaches) {
  Begin(Deed::Rests);
  if (data->weight > heavy) {
    ShowEffect("slam");
    AudioManager::Singleton->PlayAudio("slam", "vfx", object().Position());
  }
  if (reaches) hero.ApplyDamageToSelfFromHit(object(), NextHitId(), data->stats.baseDamage, false);
}

// As large as it is.
void MonsterEntity::ShowEffect(const char* name) const {
  GameEffectsManager::SpawnEffect({{name}}, object().Position())->local.scale = object().local.scale;
}

void MonsterEntity::OnDeath() {
  OnDied();
  GameplayManager& run = **GameplayManager::Singleton;
  run.IncrementGainXP(xpValue);
  if (IsLive()) run.IncrementGainGold(goldValue);  // else the same coin would lie there for each player
  if (!IsLive() && goldValue > 0)
    DropPool::Spawn(DropEntity::TemplateOf(DropEntity::DropType::Gold),
                    object().Position() + game().random.InDisc() * scatter)
        ->SetValue(goldValue);
  run.IncrementMonstersKilled(1);
  Leave(object().UntilInactive()).Detach();
}

void MonsterEntity::OnDied() {
  isSpawned = false;
  walker->SetEnabled(false);
  object().Find<CapsuleCollider>()->SetEnabled(false);
  const bool isHeavy = data->weight > heavy;
  ShowEffect(data->isFinalBoss ? "boss_death" : "monster_death");
  AudioManager::Singleton->PlayAudio(isHeavy ? "enemy-death-big" : "enemy-death-small", "vfx",
                                     object().Position());
}

Task<> MonsterEntity::Leave(Stop) {
  co_await time().Wait(data->destroyDelay);
  Burst("puff", object().Position());
  if (const auto& pool = *MonsterPool::Instance) pool->Release(object());
}

void MonsterEntity::OnEnemyTargeted(const EnemyTargetEvent& event) {
  targetIndicator->SetEnabled(event.Target == *this);
}

Vector3 MonsterEntity::Head() const {
  return object().Position() + Vector3{0, object().Find<Model>()->Height(), 0};
}

void MonsterEntity::ShowHit(bool critical) const {
  const Vector3 place = Head() - Vector3{0, .3f, .2f};
  Burst(critical ? "heavy_hit" : "hit", place);
  AudioManager::Singleton->PlayAudio(critical ? "critical" : "hit-soft", "vfx", place);
}

void MonsterEntity::LateUpdate() {
  const Vector3 way = object().local.rotation.Inverse() * walker->Velocity();
  fsm->SetMove(way.x / data->stats.baseMoveSpeed, way.z / data->stats.baseMoveSpeed);
  warning->SetEnabled(isSpawned && deed == Deed::Aims && data->aimTime > patience);
  warning->filled = std::min(1.f, DoingFor() / data->aimTime);
  const auto bar = object().Find<WorldBar>();
  bar->SetEnabled(isSpawned && data->weight > heavy && health->CurrentHp() < health->MaxHp());
  bar->share = health->CurrentHp() / health->MaxHp();
}
