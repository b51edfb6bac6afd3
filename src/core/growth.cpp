#include "growth.h"

#include <cmath>

#include "numbers.h"

QList<int> GrowthTable(int entries, int initial, int final, ExpCalculationMethod method) {
  QList<int> table;
  const bool isExponential = method == ExpCalculationMethod::Exponential;
  const float first = isExponential ? std::max(initial, 1) : initial;
  for (int i = 0; i < entries; ++i) {
    const float progress = entries > 1 ? float(i) / float(entries - 1) : 0;
    const float value = isExponential ? first * std::pow(float(final) / first, progress)
                                      : std::lerp(first, float(final), progress);
    table.push_back(Rounded(value));
  }
  return table;
}
