// Lets its object give way under a blow, and spring back.
#pragma once
#include "game_object.h"

class HitSquash : public Component {
 public:
  // By a share of its height, for so many s of real time. Not while its size changes already.
  void Squash(float amount, float seconds);

  void Update() override;
  void OnDisable() override { End(); }

 private:
  void End();

  bool isSquashed = false;
  Vector3 whole, flat;  // its scales
  float duration = 0;   // s
  double begun = 0;     // s of real time
};
