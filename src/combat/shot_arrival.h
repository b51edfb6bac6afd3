// What one sees and hears on the ground when a damage object is there: at once or, if it is lobbed, when it lands.
#pragma once
#include "damage_entity.h"

class ShotArrival : public Component {
 public:
  Ref<GameObject> brokenBody;  // seen until then
  Ref<GameObject> patch;       // seen from then on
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
