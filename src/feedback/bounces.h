// Things that hop when they appear, in game time.
#pragma once
#include <vector>

#include "game_object.h"

// Its object hops to a place nearby, each time it is enabled.
class LootBounce : public Component {
 public:
  float jumpHeight = 2, jumpDuration = .6f, scatterDistance = 1.5f;  // m, s, m at most
  Ref<GameObject> shadowSprite;                                      // shrinks to half at the peak

  void Awake() override { startScale = object().local.scale; }
  void OnEnable() override;

 private:
  Task<> Bounce(Vector3 start, Vector3 end, Stop stop);

  Vector3 startScale;
};

// Several things on its object hop apart from its middle, each time it is enabled.
class ClusterBounce : public Component {
 public:
  float scatterRadius = .5f, jumpHeight = 1, duration = .4f;  // m, m, s
  std::vector<Ref<GameObject>> visuals, shadows;              // a shadow belongs to the visual of its number

  void OnEnable() override { Bounce(UntilDisabled()).Detach(); }

 private:
  Task<> Bounce(Stop stop);
  Ref<GameObject> ShadowOf(std::size_t visual) const;
};
