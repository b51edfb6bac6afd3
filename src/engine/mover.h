// How a hero goes.
#pragma once
#include "collider.h"

// An upright capsule that slides along what stands, climbs low steps and stays on the ground. Monsters don't stop
// it. Switched off it collides with nothing, and its object can be put anywhere.
class Mover : public CapsuleCollider {
 public:
  float stepHeight = .4f;        // m
  float steepest = Radians(45);  // what is steeper is a wall

  void Move(Vector3 by);  // m; none at all is enough to feel the ground
  bool IsGrounded() const { return isGrounded; }

 private:
  struct Rest {
    Vector3 place;
    bool isGrounded = false;
  };

  Rest Slide(Vector3 from, Vector3 by) const;
  Rest StepOutOf(Vector3 place) const;
  bool IsStep(Vector3 edge, Vector3 normal, float feet) const;

  bool isGrounded = false;
  Vector3 restingPlace;  // after the last move
};
