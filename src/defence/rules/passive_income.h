// What the core earns by itself, in whole pieces. The rest of each step is kept for the next.
#pragma once
#include "build_cost.h"

class PassiveIncome {
 public:
  PassiveIncome(float yemaPerMinute, float chatarraPerMinute);

  BuildCost Tick(float seconds, float yemaMultiplier, float chatarraMultiplier);

 private:
  struct Stream {
    float perMinute;
    double rest = 0;  // below a whole piece

    int Earn(float seconds, float multiplier);
  };
  Stream yema, chatarra;
};
