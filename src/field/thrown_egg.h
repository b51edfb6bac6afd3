// An egg in flight: knocks over whom it meets, and breaks.
#pragma once
#include "field_plan.h"
#include "game.h"

class Rotten;

class ThrownEgg : public Component {
 public:
  static void Fly(const HeroPlan& plan, Vector3 from, Vector3 direction);

  void Update() override;

 private:
  void Strike(Rotten& target, float damage) const;
  void Break(Vector3 place);

  HeroPlan plan;
  Vector3 direction;
  float left = 0;                   // m to fly
  std::vector<Ref<Rotten>> struck;  // once each
};
