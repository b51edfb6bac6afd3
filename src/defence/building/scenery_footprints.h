// Finds solid scenery within `radius` meters of the arena's center, and returns the ground that it takes up.
#pragma once
#include <vector>

#include "arena_rings.h"
#include "footprint.h"

std::vector<Footprint> SceneryFootprints(const ArenaRings& arena, float radius);
