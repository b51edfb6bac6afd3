// Gold that a monster leaves: hops out of it, lies for a while, and flies to the hero who comes near.
#pragma once
#include "component.h"
#include "vector.h"

class DropEntity : public Component {
 public:
  int value = 1;

  static void Spawn(Vector3 place, int value);

  void OnEnable() override;
  void Update() override;

 private:
  float Age() const { return float(match().now - fallenAt); }  // s
  void Hop();

  Vector3 from, to;
  double fallenAt = 0;  // s of the match
  float speed = 0;      // m/s
  bool isFlying = false;
};
