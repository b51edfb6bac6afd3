// Dice that show given numbers one after the other, and then the last one for ever. They count how often they are
// asked.
#pragma once
#include <algorithm>
#include <vector>

struct LoadedDice {
  std::vector<double> rolls;
  std::size_t drawn = 0;

  double operator()() { return rolls[std::min(drawn++, rolls.size() - 1)]; }
};
