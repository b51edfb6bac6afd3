// What appears for a moment where something happens: sparks, flashes, explosions, and the bodies of what flies.
// Each is made once and used again.
//   GameEffectsManager::SpawnEffect(skill->HitEffect, place);
#pragma once
#include "effect_data.h"
#include "game.h"
#include "template.h"

namespace GameEffectsManager {

// On `parent` it goes where that goes. Nothing for no template, or for no name.
Ref<GameObject> SpawnEffect(const Template* prefab, Vector3 position, Rotation rotation = {},
                            const Ref<GameObject>& parent = {});
Ref<GameObject> SpawnEffect(const EffectName& effect, Vector3 position, Rotation rotation = {},
                            const Ref<GameObject>& parent = {});

void ReleaseEffect(const Ref<GameObject>& instance);

}  // namespace GameEffectsManager

class Particles;

// Lets an effect from the pool begin as if it were new.
class PooledEffectReset : public Component {
 public:
  void ResetForSpawn();

 private:
  void Cache();

  std::vector<Ref<Particles>> particles;  // that play by themselves
  bool isCached = false;
};

// Gives its object back to the pool by itself.
class ReturnEffectToPool : public Component {
 public:
  float Delay = 1;  // s of the match

  void OnEnable() override { begun = match().now; }
  void Update() override;

 private:
  double begun = 0;  // s of the match
};
