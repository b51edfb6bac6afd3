// Where road, paths, pond and islands of the farm lie, for those who place something between them. Each question
// takes a margin round them, in metres.
#pragma once
#include "ground_point.h"

namespace GranjaGround {

constexpr float RoadRadius = 20.75f, RoadHalfWidth = 1.55f;  // of the road that runs round the core
constexpr float PlazaRadius = 4.3f, IslandRadius = 2;

GroundPoint PondCenter();
float PondDistanceOf(GroundPoint at, float margin);  // below 1: inside
float RoadDistance(GroundPoint at);                  // m to the nearest edge of a road; negative on it

bool InPond(GroundPoint at, float margin);
bool OnRoad(GroundPoint at, float margin);
bool OnFootpath(GroundPoint at, float margin);
bool OnIsland(GroundPoint at, float margin);

}  // namespace GranjaGround
