// Keeps a few boxes on the map round its own place. Where several play, the leader's does it for all.
// A new leader's counts the boxes that stand in its circle as its own.
#pragma once
#include <optional>

#include "collider.h"
#include "world_data.h"

class BoxSpawner : public Component, public BoxSpawnerPlan {
 public:
  LayerMask blockMask = 0;  // no box appears in these
  bool useNetworkIfAvailable = true;
  std::vector<Ref<GameObject>> currentBoxes;

  bool NetActive() const;
  bool IAmHost() const;
  std::optional<Vector3> TryGetSpawnPoint() const;

  void OnEnable() override;
  void Update() override;

 private:
  void AdoptStandingBoxes();
  Task<> SpawnBoxAsync(Vector3 point);

  float cooldownTimer = 0;  // s
  bool spawnInFlight = false;
  bool hasStoodBy = false;  // while another player led
};
