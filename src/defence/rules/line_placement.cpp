#include "line_placement.h"

#include <numbers>

std::vector<LineSegment> LinePlacement::Segments(GroundPoint start, GroundPoint end, float segmentLength,
                                                 float singleAngle, int maxSegments) {
  const float piece = std::max(segmentLength, .1f), length = Length(end - start);
  if (length < piece / 2) return {{start, singleAngle}};
  const GroundPoint way = (end - start) * (piece / length);
  const float wanted = std::min(std::nearbyint(length / piece), float(std::max(1, maxSegments)));
  std::vector<LineSegment> line(std::size_t(std::max(1.f, wanted)));
  for (std::size_t i = 0; i < line.size(); ++i)
    line[i] = {start + way * (float(i) + .5f), std::atan2(way.z, way.x)};
  return line;
}

float LinePlacement::TangentAngle(GroundPoint place) {
  return SquaredLength(place) < 1e-4f ? 0 : std::atan2(place.z, place.x) + std::numbers::pi_v<float> / 2;
}

BuildCost LinePlacement::Cost(BuildCost unit, int count) {
  const auto times = [=](int amount) { return MultiplyUpTo(amount, std::max(0, count)); };
  return {times(unit.yema), times(unit.chatarra)};
}
