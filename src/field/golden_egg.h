// A golden egg lies among the rotten ones for a while: whoever fetches it gets a gift.
#pragma once
#include "game.h"

class GoldenEgg : public Component {
 public:
  static void Appear(Vector3 place);

  void OnEnable() override { laidAt = match().now; }
  void Update() override;

 private:
  double laidAt = 0;
};
