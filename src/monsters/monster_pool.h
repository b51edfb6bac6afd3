// Where the monsters of a run come from and go to: whoever falls is used again.
#pragma once
#include "run_monsters.h"

class MonsterPool : public Component, public MonsterSource {
 public:
  static inline const PerGame<Ref<MonsterPool>> Instance;

  Task<Ref<GameObject>> Spawn(const Template* what, Vector3 position, Rotation rotation) override;
  void Release(const Ref<GameObject>& monster);

  void Awake() override;
};

// An area of the map where they appear.
class SpawnPoints : public Component, public SpawnArea {
 public:
  float radius = 10;  // m

  Vector3 GetRandomSpawnPoint() const override;
};
