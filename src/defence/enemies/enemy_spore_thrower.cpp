#include "enemy_spore_thrower.h"

#include "throw_projectile.h"

bool EnemySporeThrower::CanUse() const { return monster->DistanceToGoalEdge() <= data.range; }

void EnemySporeThrower::Use() {
  ScheduleNext(data.interval);
  PlayCues(data.signs);
  ThrowProjectile(*monster, monster->GoalPoint(), data.flightSpeed, data.radius, data.damage, data.shot);
}
