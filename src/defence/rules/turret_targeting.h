// Whom a turret shoots at, and when.
#pragma once
#include <algorithm>
#include <span>
#include <vector>

#include "ground_point.h"
#include "record.h"

namespace turrets {
Q_NAMESPACE
enum class TurretRole { Ranged, Melee, Splash, Support, Bind };
Q_ENUM_NS(TurretRole)
}  // namespace turrets
using turrets::TurretRole;

struct TurretCandidate {
  GroundPoint position;
  bool alive = false, flying = false;
};

namespace TurretTargeting {

constexpr int none = -1;

constexpr bool CanHitFlying(TurretRole role) { return role == TurretRole::Ranged || role == TurretRole::Melee; }
bool IsValid(GroundPoint turret, float range, const TurretCandidate& candidate, bool hitsFlying);

// The place in the list of the one to aim at: `current` as long as it can be hit, else the nearest to the core.
int Pick(GroundPoint turret, float range, std::span<const TurretCandidate> candidates, GroundPoint core,
         int current, bool hitsFlying);

// Fills `result` with the places of all in that disc.
void InRadius(GroundPoint center, float radius, std::span<const TurretCandidate> candidates, bool hitsFlying,
              std::vector<int>& result);

constexpr GroundPoint Lead(GroundPoint position, GroundPoint velocity, float seconds) {
  return position + velocity * std::max(0.f, seconds);
}
constexpr float FlightTime(float distance, float speed, float minimum = .5f) {
  return speed > 0 ? std::max(minimum, distance / speed) : minimum;
}

}  // namespace TurretTargeting

// While there is a target, what a frame is late for a shot shortens the wait for the next one. So the pace doesn't
// hang on the frames, as long as there is one for each shot.
class TurretCooldown {
 public:
  bool Ready() const { return remaining <= tolerance; }
  float Remaining() const { return std::max(0.f, remaining); }  // s

  void Tick(float seconds, bool hasTarget);
  bool TryFire(float attacksPerSecond);
  void Reset() { remaining = 0; }

 private:
  static constexpr float tolerance = 1e-5f;  // sums of frames are never exact

  float remaining = 0;
};
