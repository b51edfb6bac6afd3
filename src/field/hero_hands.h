// Steers the hero by keys, mouse and thumb.
#pragma once
#include "component.h"

class HeroHands : public Component {
 public:
  void Update() override;
};
