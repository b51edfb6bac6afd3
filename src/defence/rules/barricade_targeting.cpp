#include "barricade_targeting.h"

#include <algorithm>

namespace {

constexpr float minLength = .01f;  // m; a shorter vector has no usable direction

}  // namespace

int BarricadeTargeting::PickBlocker(GroundPoint pathEnd, std::span<const Footprint> barricades,
                                    float maxDistance) {
  int picked = none;
  for (std::size_t i = 0; i < barricades.size(); ++i) {
    const float distance = barricades[i].DistanceTo(pathEnd);
    if (!(distance <= maxDistance)) continue;
    maxDistance = distance;
    picked = int(i);
  }
  return picked;
}

GroundPoint BarricadeTargeting::ApproachPoint(const Footprint& target, GroundPoint attacker,
                                              float distanceToEdge) {
  const GroundPoint edge = target.ClosestPoint(attacker), away = attacker - edge,
                    fromCenter = attacker - target.center;
  if (const float distance = Length(away); distance > minLength) return edge + away * (distanceToEdge / distance);
  if (target.IsBox()) {
    const float side = Dot(fromCenter, target.Normal()) > -1e-4f ? 1.f : -1.f;
    const float along = std::clamp(Dot(fromCenter, target.Axis()), -target.halfLength, target.halfLength);
    return target.center + target.Axis() * along +
           target.Normal() * (side * (target.halfThickness + distanceToEdge));
  }
  const float distance = Length(fromCenter);
  const GroundPoint direction = distance > minLength ? fromCenter * (1 / distance) : GroundPoint{1, 0};
  return target.center + direction * (target.radius + distanceToEdge);
}
