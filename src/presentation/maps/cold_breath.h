// Where it is cold one sees everybody breathe: the heroes and a boss steadily, of a crowd one after the other.
#pragma once
#include "component.h"

class ColdBreath : public Component {
 public:
  void Update() override;

 private:
  double due = 0;  // s of the match
  size_t turn = 0;
};
