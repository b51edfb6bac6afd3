// How a hero goes.
#pragma once
#include "collider.h"

// An upright capsule that slides along what stands, climbs low steps and stays on the ground. Monsters don't stop
// it. Switched off it collides with nothing, and its object can be put anywhere.
class Mover : public CapsuleCollider {
 public:
  float stepHeight = .3f;  // m
  float steepest = .785f;  // radians: steeper slopes are walls

  void Move(Vector3 by);  // m; none at all is enough to feel the ground
  bool IsGrounded() const { return grounded; }

 private:
  bool grounded = false;
};
