// What skills ask of the ground they are used on.
#pragma once
#include <optional>

#include "collider.h"

namespace SkillGeometry {

constexpr float ProbeHeight = .6f;  // m above the ground

int WallLayer();
bool IsObstacle(const Collider& collider, bool wallsOnly);

struct Obstacle {
  float distance = 0;  // m
  Vector3 point;       // as high as where one comes from
};
// The first one that a ball meets on its way along the ground.
std::optional<Obstacle> ProbeObstacle(Vector3 from, Vector3 direction, float distance, float radius,
                                      bool wallsOnly);

bool OverlapsObstacle(Vector3 feet, float radius);  // none that one can step over
Vector3 ResolveLeapLanding(Vector3 start, Vector3 direction, float distance, bool passObstacles);

Vector3 ScatterOffset(int index, int count, float radius, float yawDegrees);  // evenly over a disc
float Yaw(Vector3 direction);                                                 // degrees; 0 is forward

}  // namespace SkillGeometry
