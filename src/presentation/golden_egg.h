// A golden egg lies among the rotten ones for a while: whoever fetches it may learn something.
#pragma once
#include "component.h"
#include "vector.h"

class GoldenEgg : public Component {
 public:
  static void Appear(Vector3 place);

  void OnEnable() override { laidAt = match().now; }
  void Update() override;

 private:
  double laidAt = 0;
};
