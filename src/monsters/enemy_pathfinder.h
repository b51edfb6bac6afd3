// A chase for a monster that nothing else steers: it looks for its way often while its target is near, and seldom
// while he is far. It stands beside a `Walker`.
#pragma once
#include "game_object.h"
#include "walker.h"

class MonsterEntity;

class EnemyPathfinder : public Component {
 public:
  std::string targetTag = "Player";
  float aggressiveUpdateRate = .1f, relaxedUpdateRate = .5f;  // s
  float aggroDistance = 15;                                   // m: who is nearer is near
  float moveThreshold = 1;                                    // m that a far one has to move before it cares

  void Awake() override;
  void Start() override;

 private:
  void AcquireTarget();
  Task<> Chase(Stop);

  Ref<Walker> agent;
  Ref<MonsterEntity> monster;
  Ref<GameObject> target;
  Vector3 lastTargetPosition;
};
