#include "projectile_ballistics.h"

void ProjectileBallistics::FixedUpdate() {
  constexpr float leastSpeed = .7f;  // m/s
  const Vector3 way = body->velocity;
  if (!isFlying || body->isKinematic || Length(way) < leastSpeed) return;
  object().local.rotation = Rotation::Towards(way) * Rotation::Pitch(-std::atan2(way.y, FlatLength(way)));
}
