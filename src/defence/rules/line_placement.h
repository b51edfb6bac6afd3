// How a wall that is drawn with a finger is laid out in pieces.
#pragma once
#include <vector>

#include "build_cost.h"
#include "ground_point.h"

struct LineSegment {
  GroundPoint center;
  float angle = 0;  // of its length
};

namespace LinePlacement {

constexpr int DefaultMaxSegments = 16;

// Whole pieces from `start` on, which may end half a piece before or behind `end`. `singleAngle` is that of a lone
// one, when hardly anything was drawn.
std::vector<LineSegment> Segments(GroundPoint start, GroundPoint end, float segmentLength, float singleAngle,
                                  int maxSegments = DefaultMaxSegments);
float TangentAngle(GroundPoint place);  // of a lone piece there: across the way to the core
BuildCost Cost(BuildCost unit, int count);

}  // namespace LinePlacement
