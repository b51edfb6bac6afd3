#include "passive_income.h"

#include <cmath>
#include <stdexcept>

PassiveIncome::PassiveIncome(float yemaPerMinute, float chatarraPerMinute)
    : yema{yemaPerMinute}, chatarra{chatarraPerMinute} {
  if (!(yemaPerMinute >= 0 && chatarraPerMinute >= 0))
    throw std::invalid_argument("the core can't earn less than nothing");
}

int PassiveIncome::Stream::Earn(float seconds, float multiplier) {
  unpaidFraction += double(seconds) * double(perMinute * std::max(0.f, multiplier)) / 60;
  const double wholeUnits = std::floor(unpaidFraction + 1e-6);  // 2.9999999 counts as 3
  unpaidFraction -= wholeUnits;
  return int(wholeUnits);
}

BuildCost PassiveIncome::Tick(float seconds, float yemaMultiplier, float chatarraMultiplier) {
  if (!(seconds > 0)) return {};
  return {yema.Earn(seconds, yemaMultiplier), chatarra.Earn(seconds, chatarraMultiplier)};
}
