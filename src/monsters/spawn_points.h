// An area of the map where monsters appear.
#pragma once
#include "run_monsters.h"

class SpawnPoints : public Component, public SpawnArea {
 public:
  float radius = 10;  // m

  Vector3 GetRandomSpawnPoint() const override;  // where one can walk
};
