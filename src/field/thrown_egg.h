// An egg in flight: knocks over whom it meets, and breaks.
#pragma once
#include "drawable.h"
#include "field_plan.h"

class Rotten;

class ThrownEgg : public Drawable {
 public:
  static void Fly(const HeroPlan& plan, Vector3 from, Vector3 direction);

  void Update() override;
  void Draw(Picture& picture) const override;  // what it leaves in the air

 private:
  void Strike(Rotten& target, float damage) const;
  void Break(Vector3 place);

  HeroPlan plan;
  Vector3 direction;
  float left = 0;                   // m to fly
  std::vector<Ref<Rotten>> struck;  // once each
};
