#include "egg_throwing.h"

#include "field_layers.h"
#include "rotten.h"
#include "sounds.h"
#include "thrown_egg.h"

namespace {

constexpr int looks = 8;               // at so many it looks whether something stands between
constexpr Vector3 hand{0, .6f, 0};     // m
constexpr float spread = Radians(11);  // from one egg to the next

}  // namespace

void EggThrowing::Update() {
  const auto hero = object().Find<FieldHero>();
  if (!hero->IsStanding()) return;
  const Ref<Rotten> target = Target(*hero);
  const Vector3 ahead = target ? target->object().Position() - object().Position() : hero->way;
  if (FlatLength(ahead) > .1f && hero->HasAuthority()) object().local.rotation = Rotation::Towards(ahead);
  if (target && !hero->IsDashing() && LastThrow() * hero->plan.throwsPerSecond >= 1) Throw(*hero, *target);
}

Ref<Rotten> EggThrowing::Target(const FieldHero& hero) const {
  const Vector3 from = object().Position() + hand;
  for (const Ref<Collider>& seen :
       game().physics.InBall(from, hero.plan.range, {.layers = 1 << layer::rotten, .limit = looks})) {
    const Vector3 way = seen->object().Position() + hand - from;
    if (!game().physics.Ray(from, Normalized(way), Length(way), {.layers = 1 << layer::standing}))
      return seen->object().Find<Rotten>();
  }
  return {};
}

void EggThrowing::Throw(const FieldHero& hero, const Rotten& target) {
  thrownAt = match().now;
  const Vector3 from = object().Position() + hand;
  const Vector3 place = target.object().Position();
  const float flight = FlatDistance(place, from) / hero.plan.eggSpeed;  // s
  const Vector3 meeting = place + target.object().Find<Walker>()->Velocity() * flight;
  const Vector3 ahead = Normalized({meeting.x - from.x, 0, meeting.z - from.z});
  const int eggs = int(hero.plan.eggs);
  HeroPlan plan = hero.plan;
  if (!hero.HasAuthority()) plan.damage = 0;  // another player's: he says whom they hit
  for (int egg = 0; egg < eggs; ++egg) {
    const float turn = (float(egg) - float(eggs - 1) / 2) * spread;
    ThrownEgg::Fly(plan, from, Rotation::Yaw(turn) * ahead);
  }
  sounds->Play("egg-shot", {.place = from});
}
