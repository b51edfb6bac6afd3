// Steers this player's hero by keys, mouse and thumb.
#pragma once
#include "component.h"
#include "vector.h"

class HeroHands : public Component {
 public:
  static constexpr float dashPause = 2;  // s from one dash to the next

  void Update() override;

  void Dash();                                                                     // along its way, or ahead
  float DashRest() const { return float(std::max(dashReady - match().now, 0.)); }  // s

 private:
  Vector3 way;
  double dashReady = 0;  // s of the match
};
