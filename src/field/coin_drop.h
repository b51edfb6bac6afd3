// A coin: hops out of who carried it, lies for a while, and flies to the hero who comes near.
#pragma once
#include "game.h"

class CoinDrop : public Component {
 public:
  static void Fall(Vector3 place);

  void OnEnable() override;
  void Update() override;
  void FlyToHero() { isFlying = true; }  // from wherever it lies

  float Age() const { return float(match().now - fallenAt); }  // s
  bool IsFading() const;                                       // soon it is gone

 private:
  void Hop();

  Vector3 from, to;
  double fallenAt = 0;
  float speed = 0;  // m/s
  bool isFlying = false;
};
