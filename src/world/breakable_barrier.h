// A fence that stops heroes and shots. Monsters walk up to it and push; in the end it breaks, sooner under a
// crowd, and for all who play. It needs a body and a box collider beside it.
#pragma once
#include "network.h"
#include "push_sensor.h"
#include "world_data.h"

class Model;
class MonsterMovementComponent;

class BreakableBarrier : public NetworkComponent, public BarrierData {
 public:
  bool autoResizeCollider = true;  // to its figures

  bool IsBroken() const { return isBroken; }
  void BreakFence();  // by the authority

  void Awake() override;
  void OnEnable() override;
  void FixedUpdate() override;
  void OnTriggerStay(Collider& other) override;
  void OnDisable() override { LetGo(); }
  void OnDespawned() override;

 private:
  void Hold();
  void LetGo();
  void Strain(bool isPushed);
  void ShowBreak() const;

  Ref<BoxCollider> solid;
  std::vector<Ref<Model>> models;
  std::vector<Ref<MonsterMovementComponent>> pushingMonsters, held;  // in the last step; who stands for that
  bool playerIsPushing = false, isBroken = false;
  Vector3 pushedFrom;
  float accumulatedDamage = 0;  // s; it never heals
  float bend = 0;               // degrees
};
