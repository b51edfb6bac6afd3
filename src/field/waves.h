// Sends the rotten ones, as the plan of the field says.
#pragma once
#include "field_plan.h"
#include "game.h"

class Waves : public Component {
 public:
  void Update() override;

 private:
  void Send(const WavePlan& wave);
  Vector3 Place(const WavePlan& wave) const;

  std::vector<int> sent;  // of each wave
};
