// What draws a monster away from the core. It lets go only further off than where it took up the fight, so that it
// doesn't waver at the border. Lengths are metres.
#pragma once
#include <span>

namespace AggroRule {

bool ShouldChasePlayer(float distance, bool chasing, float aggroRadius, float releaseFactor);

}  // namespace AggroRule

struct TurretThreat {
  float x = 0, z = 0, radius = 0;
  bool alive = false;
  bool provoking = false;  // it has just hit the monster
};

namespace TurretAggro {

constexpr int none = -1;

// The place in the list of the turret that a monster at (x, z) goes for.
int Pick(float x, float z, std::span<const TurretThreat> threats, int current, float nearRadius,
         float provokeRadius, float releaseFactor);

}  // namespace TurretAggro
