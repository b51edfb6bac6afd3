// Effects and sound on the ground where a damage object appears or, after `Shot::Lob`, where it lands.
#pragma once
#include "damage_entity.h"

class ShotGroundEffects : public Component {
 public:
  Ref<GameObject> bodyToHide;     // visible until it has arrived; null: the body stays visible
  Ref<GameObject> groundEffects;  // visible after it has arrived
  EffectName effect;
  float effectSize = 1;
  SoundName sound;

  void Awake() override { shot = object().Find<DamageEntity>(); }
  void OnEnable() override { SetArrived(false); }
  void LateUpdate() override;

 private:
  void SetArrived(bool arrived);
  Vector3 GroundBelow() const;

  Ref<DamageEntity> shot;
  bool hasArrived = false;
};
