// Leans the camera towards a boss who is near, so that the picture holds him and the hero, and he doesn't stand
// behind the bars at its top. It stands on the camera's object.
#pragma once
#include "component.h"

class BossFraming : public Component {
 public:
  float usualAhead = 0;  // m that the camera looks ahead while nobody is there

  void Update() override;

 private:
  Ref<GameObject> boss;  // also while he falls
};
