// Which building stands in a monster's way, and from where it attacks it.
#pragma once
#include <span>

#include "footprint.h"

namespace BarricadeTargeting {

constexpr int none = -1;

// The place in the list of the nearest to where the way ends; of two as near, the later one.
int PickBlocker(GroundPoint pathEnd, std::span<const Footprint> barricades, float maxDistance);

// So far outside the edge, on the side where `from` is.
GroundPoint ApproachPoint(const Footprint& target, GroundPoint from, float standOff);

}  // namespace BarricadeTargeting
