#include "enemy_deed.h"

#include "enemy_confusion.h"
#include "game.h"
#include "game_effects_manager.h"
#include "monster_look.h"
#include "monster_skill_runner.h"
#include "skill_basics.h"

void EnemyDeed::OnEnable() {
  done = 0;
  NextIn(FirstDelay());
  monster->OnMonsterDeath.Add<&EnemyDeed::CallOff>(*this);
}

void EnemyDeed::Update() {
  if (match().now < nextAt || game().IsPaused() || !IsFree() || !MayBegin()) return;
  ++done;
  Begin();
}

bool EnemyDeed::IsFree() const {
  const MonsterMovementComponent& movement = *monster->Movement();
  return monster->IsActiveMonster() && monster->HasGoal() && !movement.IsStunned() && !movement.IsForcedMoving() &&
         !EnemyConfusion::IsConfused(*monster);
}

Stop EnemyDeed::Cast() {
  CallOff();
  return cast.emplace();
}

void EnemyDeed::CallOff() {
  if (cast) cast->Request();
  cast.reset();
}

void EnemyDeed::StandFor(float seconds) {
  monster->Movement()->StandFirm(seconds);
  monster->SkillRunner()->Hold(seconds);
}

void EnemyDeed::Show(const DeedSigns& signs) const {
  monster->Look()->PlaySkill(signs.animation);
  GameEffectsManager::SpawnEffect(signs.effect, object().Position());
  PlayInWorld(signs.audio, object().Position());
}
