#include "thrown_egg.h"

#include "field_effects.h"
#include "field_layers.h"
#include "model.h"
#include "ribbons.h"
#include "rotten.h"
#include "sounds.h"

namespace {

constexpr float radius = .2f;      // m
constexpr float shove = 5;         // m/s
constexpr float burstShare = .6f;  // of the damage

const PerGame<Pool> pool;
const Template egg("egg", [](GameObject& object) {
  object.Add<ThrownEgg>();
  object.Add<Model>()->Show("Egg shot");
  const auto trail = object.Add<Trail>();
  trail->width = .4f;
  trail->seconds = .1f;
  trail->colour = 0xFF7418;
});

}  // namespace

void ThrownEgg::Fly(const HeroPlan& plan, Vector3 from, Vector3 direction) {
  const Ref<GameObject> object = pool->TakeInactive(egg);
  const auto self = object->Find<ThrownEgg>();
  self->plan = plan;
  self->direction = direction;
  self->left = plan.range * 1.2f;
  self->struck.clear();
  object->Appear(from, Rotation::Towards(direction));
}

void ThrownEgg::Update() {
  const Vector3 from = object().Position();
  const float step = std::min(plan.eggSpeed * match().delta, left);
  left -= step;
  for (const Hit& hit : game().physics.Sweep(radius, from, direction, step,
                                             {.layers = 1 << layer::standing | 1 << layer::rotten})) {
    const Ref<Rotten> target = hit.collider->object().Find<Rotten>();
    if (!target) return Break(from + direction * hit.distance);
    if (std::ranges::find(struck, target) != struck.end()) continue;
    struck.push_back(target);
    Strike(*target, plan.damage);
    if (float(struck.size()) > plan.pierce) return Break(from + direction * hit.distance);
  }
  object().MoveTo(from + direction * step);
  if (!(left > 0)) Break(object().Position());
}

void ThrownEgg::Strike(Rotten& target, float damage) const {
  if (!(damage > 0)) return;
  const bool critical = game().random.Chance(plan.critical);
  target.Take({.damage = critical ? damage * 2 : damage, .push = direction * shove, .critical = critical});
}

void ThrownEgg::Break(Vector3 place) {
  ShowBurst(place, plan.burst);
  if (plan.burst > 0) {
    for (const Ref<Collider>& near : game().physics.InBall(place, plan.burst, {.layers = 1 << layer::rotten})) {
      const Ref<Rotten> target = near->object().Find<Rotten>();
      if (std::ranges::find(struck, target) == struck.end()) Strike(*target, plan.damage * burstShare);
    }
  }
  pool->Release(object());
}
