#include "game_effects_manager.h"

#include "game.h"
#include "particles.h"

namespace {

const PerGame<Pool> pool;

// Those that hang below others are played by them.
void Restart(const GameObject& effect) {
  for (const Ref<Particles>& particles : effect.FindBelow<Particles>()) {
    const Ref<GameObject> above = particles->object().Parent();
    if (!particles->playsWhenCreated || (above && above->FindAbove<Particles>())) continue;
    particles->Clear();
    particles->Play();
  }
}

}  // namespace

Ref<GameObject> GameEffectsManager::SpawnEffect(const Template* prefab, Vector3 position, Rotation rotation,
                                                const Ref<GameObject>& parent) {
  if (!prefab) return {};
  const Ref<GameObject> effect = pool->TakeInactive(*prefab);
  effect->local.scale = prefab->Sample()->local.scale;
  effect->Appear(position, rotation);
  Restart(*effect);
  if (parent) effect->SetParentInPlace(parent);
  return effect;
}

Ref<GameObject> GameEffectsManager::SpawnEffect(const EffectName& effect, Vector3 position, Rotation rotation,
                                                const Ref<GameObject>& parent) {
  return SpawnEffect(EffectTemplate(effect), position, rotation, parent);
}

void GameEffectsManager::ReleaseEffect(const Ref<GameObject>& instance) { pool->Release(instance); }

Task<> ReturnEffectToPool::AutoReturn(Stop) {
  co_await match().Wait(0);
  co_await match().Wait(std::max(Delay, 0.f));
  GameEffectsManager::ReleaseEffect(object());
}
