// What skills ask of the ground on which they are used.
#pragma once
#include <optional>

#include "collider.h"

inline Vector3 Forward(const GameObject& object) { return object.WorldPlace().rotation * Vector3{0, 0, 1}; }

namespace SkillGeometry {

constexpr float ProbeHeight = .6f;  // m above the ground

int WallLayer();
bool IsObstacle(const Collider& collider, bool wallsOnly);

struct Obstacle {
  float distance = 0;  // m
  Vector3 point;       // as high as one comes
};
// The first that a ball meets on its way along the ground.
std::optional<Obstacle> ProbeObstacle(Vector3 from, Vector3 direction, float distance, float radius,
                                      bool wallsOnly);
bool OverlapsObstacle(Vector3 feet, float radius);  // one that can't be stepped over

// Nearer, if something stands in the way; `passObstacles`: only walls do.
Vector3 ResolveLeapLanding(Vector3 start, Vector3 direction, float distance, bool passObstacles);

Vector3 ScatterOffset(int index, int count, float radius, float yawDegrees);  // evenly over a disc
float Yaw(Vector3 direction);                                                 // degrees; 0: forward

}  // namespace SkillGeometry
