// Solid things of the scenery, seen as the ground that they take up.
#pragma once
#include <vector>

#include "arena_rings.h"
#include "footprint.h"

std::vector<Footprint> PropsWithin(const ArenaRings& arena, float radius);  // m from its middle
