// A random source that returns the given numbers in turn, and then repeats the last one. `callCount` counts the
// calls.
#pragma once
#include <algorithm>
#include <vector>

struct FixedRolls {
  std::vector<double> rolls;
  std::size_t callCount = 0;

  double operator()() { return rolls[std::min(callCount++, rolls.size() - 1)]; }
};
