// Lets a chest fall near this player's hero every now and then.
#pragma once
#include <optional>

#include "collider.h"
#include "run_layers.h"
#include "world_data.h"

class ChestSpawnManager : public Component, public ChestPlan {
 public:
  LayerMask groundLayer = 1 << layers::standing;
  int currentChests = 0;  // at the last attempt

  std::optional<Vector3> FindPlace() const;

  void Start() override;

 private:
  Task<> SpawnLoop();
};
