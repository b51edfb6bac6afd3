// How the figure of a shot moves by itself: it pops up or comes in, turns while it flies, and shrinks away at the
// end of its time. On the figure's own object.
#pragma once
#include "damage_entity.h"

class PerkProjectileVisual : public Component {
 public:
  Ref<DamageEntity> shot;
  float size = 1;
  Vector3 entry;  // m from where it comes
  Vector3 spinAxis{0, 1, 0};
  float spinSpeed = 720;  // degrees/s

  void OnEnable() override;
  void Update() override;

 private:
  void Show();

  float age = 0;  // s of the match
};
