#include "enemy_throw.h"

#include "area_blow.h"
#include "enemy_deed.h"
#include "monster_look.h"
#include "monster_telegraph.h"

void ThrowAt(MonsterEntity& by, Vector3 at, float speed, float radius, float damage, const EnemyShot& shot) {
  constexpr float shortest = .9f;  // s of flight: one can still step aside
  const Vector3 from = by.Look()->Head();
  const float seconds = std::max(Distance(from, at) / speed, shortest);
  MonsterTelegraph::Circle(at, radius, seconds, {EnemyDeed::warning});
  EnemySpit::Throw(from, at, seconds, shot,
                   [=, striker = Striker(by)] { StrikeArea(striker, at, radius, damage); });
}
