#include "hero_hit.h"

#include "audio_manager.h"
#include "character_entity.h"
#include "game_effects_manager.h"
#include "model.h"
#include "numbers.h"
#include "ribbons.h"
#include "run_layers.h"

namespace {

constexpr float radius = .2f;  // m

const PerGame<Pool> pool;
const Template shot("Hero shot", [](GameObject& object) {
  object.Add<HeroShot>();
  object.Add<Model>()->Show("Egg shot");
  const auto trail = object.Add<Trail>();
  trail->width = .4f;
  trail->seconds = .1f;
  trail->colour = 0xFF7418;
});

}  // namespace

void HeroHit::Deal(const Ref<HitTarget>& target) const {
  if (!hero || !hero->HasAuthority()) return;
  const bool critical =
      level.canCauseCriticalDamage && Game::Current().random.Chance(hero->GetCurrentCriticalRate());
  const float damage = (level.damage() + hero->GetCurrentDamage() * level.attackerDamageRate) *
                       (critical ? hero->GetCurrentCriticalDamageMultiplier() : 1);
  const GameObject& body = dynamic_cast<const Component&>(*target).object();
  GameEffectsManager::SpawnEffect(skill->HitEffect ? skill->HitEffect : EffectName{{"hit"}}, body.Position());
  if (skill->HitAudio) AudioManager::Singleton->PlayAudio(skill->HitAudio.name, "vfx", body.Position());
  target->ApplyDamageFromHit(hero->object(), NextHitId(), float(Rounded(damage)), critical);
  hero->ApplyHpLeech(damage);
}

void HeroShot::Fly(const HeroHit& hit, Vector3 from, Vector3 direction) {
  const Ref<GameObject> object = pool->TakeInactive(shot);
  const auto self = object->Find<HeroShot>();
  self->hit = hit;
  self->direction = direction;
  self->end = match().now + hit.level.duration();
  self->struck.clear();
  object->Appear(from, Rotation::Towards(direction));
}

void HeroShot::Update() {
  const Vector3 from = object().Position();
  const float way = hit.level.speed * match().delta;
  const LayerMask met = 1 << layers::standing | 1 << layers::walls | 1 << layers::monsters;
  for (const Hit& touch : game().physics.Sweep(radius, from, direction, way, {.layers = met})) {
    const Ref<HitTarget> target = touch.collider->object().FindAbove<HitTarget>();
    if (target && (!target->CanBeHit() || std::ranges::count(struck, target) > 0)) continue;
    if (target) hit.Deal(target);
    if (!target || hit.skill->destroyOnFirstHit) return pool->Release(object());
    struck.push_back(target);
  }
  object().MoveTo(from + direction * way);
  if (match().now >= end) pool->Release(object());
}
