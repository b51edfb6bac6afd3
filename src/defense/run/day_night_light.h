// The light of a defence follows its phases.
#pragma once
#include "component.h"

class DayNightLight : public Component {
 public:
  static constexpr float duskSeconds = 8;  // before the night

  void Update() override;

 private:
  float dark = 0, shown = -1;
};
