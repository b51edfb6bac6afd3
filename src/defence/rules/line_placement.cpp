#include "line_placement.h"

#include <numbers>

std::vector<LineSegment> LinePlacement::Segments(GroundPoint start, GroundPoint end, float segmentLength,
                                                 float singleSegmentRadians, int maxSegments) {
  const float pieceLength = std::max(segmentLength, .1f), length = Length(end - start);
  if (length < pieceLength / 2) return {{start, singleSegmentRadians}};
  const GroundPoint step = (end - start) * (pieceLength / length);
  const float segmentCount = std::min(std::nearbyint(length / pieceLength), float(std::max(1, maxSegments)));
  std::vector<LineSegment> segments(std::size_t(std::max(1.f, segmentCount)));
  for (std::size_t i = 0; i < segments.size(); ++i)
    segments[i] = {start + step * (float(i) + .5f), std::atan2(step.z, step.x)};
  return segments;
}

float LinePlacement::TangentAngle(GroundPoint offsetFromCore) {
  return SquaredLength(offsetFromCore) < 1e-4f
             ? 0
             : std::atan2(offsetFromCore.z, offsetFromCore.x) + std::numbers::pi_v<float> / 2;
}

BuildCost LinePlacement::Cost(BuildCost costPerSegment, int count) {
  const auto times = [=](int amount) { return SaturatingMultiply(amount, std::max(0, count)); };
  return {times(costPerSegment.yema), times(costPerSegment.chatarra)};
}
