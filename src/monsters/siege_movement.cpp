// Besiegers that move by themselves: flyers, and those who spit from afar.
#include "character_entity.h"
#include "game.h"
#include "monster_entity.h"
#include "monster_look.h"
#include "siege.h"
#include "summon_target.h"

namespace {

constexpr Vector3 mouth{0, .4f, 0};                     // m above where its shots leave
constexpr Vector3 chest{0, 1, 0}, coreTop{0, 1.2f, 0};  // m above the target's place

}  // namespace

bool Siege::MoveByTraits(GameObject& target) {
  if (traits->IsFlying()) {
    Fly();
  } else if (traits->archetype == EnemyArchetype::Ranged && !target.Find<MonsterEntity>()) {  // those it bites
    RangedAttack(target);
  } else {
    return false;
  }
  return true;
}

// Over everything, and always at its height.
void Siege::Fly() {
  if (monster.Movement()->IsStunned()) return;
  GameObject& object = monster.object();
  Vector3 place = object.Position(), goal = monster.GoalPoint();
  place.y = goal.y = defence->ArenaHeight() + traits->flyHeight;
  if (FlatDistance(place, goal) > .01f) object.local.rotation = Rotation::Towards(goal - place);
  object.MoveTo(Approach(place, goal, monster.Movement()->Speed() * Game::Current().match.delta));
}

void Siege::RangedAttack(GameObject& target) {
  MonsterMovementComponent& movement = *monster.Movement();
  if (!EnemyArchetypes::InAttackRange(monster.DistanceToGoalEdge(), traits->attackRange))
    return movement.Follow(monster.GoalPoint());
  movement.ResetPath();
  const double now = Game::Current().match.now;
  if (now < nextSpit || monster.Suffers(StatusEffectKind::Stun)) return;
  nextSpit = now + monster.ContactCooldown();
  SpitAt(target);
}

// What it is worth is reckoned when it arrives, also if the monster is gone by then.
void Siege::SpitAt(GameObject& target) {
  ++spitsLaunched;
  monster.Look()->PlayAttack();
  const float damage = monster.ContactDamage();
  const bool isFinalBoss = monster.IsFinalBoss();
  SiegeSpit spit{monster.ShootOrigin() + mouth, target, chest, traits->projectileSpeed, {}};
  if (structureTarget) {
    spit.target = structureTarget->StructureObject();
    spit.onHit = [=, structure = structureTarget] {
      if (structure) structure->ReceiveDamage(defence->ToBase(damage, isFinalBoss), {});
    };
  } else if (coreTarget) {
    spit.aimOffset = coreTop;
    spit.onHit = [=, core = coreTarget] {
      if (core) core->ReceiveDamage(defence->ToBase(damage, isFinalBoss));
    };
  } else if (const Ref<CharacterEntity> hero = target.Find<CharacterEntity>()) {
    spit.onHit = [=] {
      if (hero && !hero->IsDead()) hero->ReceiveDamage(defence->ToAvatar(damage, isFinalBoss));
    };
  } else if (const Ref<ISummonTarget> ally = target.Find<ISummonTarget>()) {
    spit.onHit = [=, by = Ref<GameObject>(monster.object())] {
      if (ally && ally->CanBeHit()) ally->ApplyDamageFromHit(by, NextHitId(), damage, false);
    };
  }
  if (spit.onHit) defence->LaunchSpit(monster, std::move(spit));
}
