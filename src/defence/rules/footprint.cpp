#include "footprint.h"

#include <algorithm>

Footprint::Footprint(GroundPoint center, float radius) : center(center), radius(std::max(0.f, radius)) {}

Footprint Footprint::Box(GroundPoint center, float length, float thickness, float radians) {
  Footprint box(center, 0);
  box.halfLength = std::max(.001f, length / 2);
  box.halfThickness = std::max(.001f, thickness / 2);
  box.angle = radians;
  return box;
}

GroundPoint Footprint::Normal() const {
  const GroundPoint axis = Axis();
  return {-axis.z, axis.x};
}

float Footprint::BoundingRadius() const {
  return IsBox() ? Length(GroundPoint{halfLength, halfThickness}) : radius;
}

GroundPoint Footprint::ClosestPoint(GroundPoint point) const {
  const GroundPoint offset = point - center;
  if (!IsBox()) {
    const float distance = Length(offset);
    return distance <= radius ? point : center + offset * (radius / distance);
  }
  const float along = Dot(offset, Axis()), across = Dot(offset, Normal());
  if (std::abs(along) <= halfLength && std::abs(across) <= halfThickness) return point;
  return center + Axis() * std::clamp(along, -halfLength, halfLength) +
         Normal() * std::clamp(across, -halfThickness, halfThickness);
}

bool Footprint::FitsIn(const ArenaLayout& layout) const {
  if (!IsBox()) return layout.CanBuildAt(center, radius);
  const GroundPoint along = Axis() * halfLength, across = Normal() * halfThickness;
  for (const GroundPoint corner : {along + across, along - across, across - along, GroundPoint() - along - across})
    if (!layout.CanBuildAt(center + corner, 0)) return false;
  return true;
}

float Footprint::ProjectedHalf(GroundPoint axis) const {
  return halfLength * std::abs(Dot(axis, Axis())) + halfThickness * std::abs(Dot(axis, Normal()));
}

float Footprint::OverlapOn(GroundPoint axis, const Footprint& other) const {
  return ProjectedHalf(axis) + other.ProjectedHalf(axis) - std::abs(Dot(axis, other.center - center));
}

bool Footprint::Overlaps(const Footprint& other) const {
  if (!IsBox() && other.IsBox()) return other.Overlaps(*this);
  if (!IsBox()) {
    const float touchDistance = radius + other.radius - TouchTolerance;
    return touchDistance > 0 && SquaredLength(other.center - center) < touchDistance * touchDistance;
  }
  if (!other.IsBox()) return DistanceTo(other.center) < other.radius - TouchTolerance;
  const float allowed = std::min(halfThickness, other.halfThickness) + TouchTolerance;
  for (const GroundPoint axis : {Axis(), Normal(), other.Axis(), other.Normal()})
    if (!(OverlapOn(axis, other) > allowed)) return false;
  return true;
}
