// A hero who leans against a building for a moment leaps over it: no ring of towers shuts him in.
#pragma once
#include <optional>

#include "component.h"
#include "vector.h"

class WayOver : public Component {
 public:
  void Update() override;

 private:
  Vector3 before;     // where he was
  float leaning = 0;  // s
};
