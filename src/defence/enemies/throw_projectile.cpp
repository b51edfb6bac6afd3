#include "throw_projectile.h"

#include "area_attack.h"
#include "monster_visuals.h"

float ThrowProjectile(MonsterEntity& thrower, Vector3 target, float speed, float hitRadius, float rawDamage,
                      const EnemyShotAppearance& shot, float minSeconds) {
  const Vector3 from = thrower.Visuals()->HeadPosition();
  const float seconds = std::max(Distance(from, target) / speed, minSeconds);
  EnemySpit::Throw(from, target, seconds, shot,
                   [=, attacker = AreaAttacker(thrower)] { HitArea(attacker, target, hitRadius, rawDamage); });
  return seconds;
}
