#include "field_light.h"

#include <algorithm>
#include <iterator>

Daylight LightOf(float part) {
  const struct {
    float part;
    const Daylight& light;
  } hours[] = {{0, times::day},      {.32f, times::day},   {.45f, times::dusk},
               {.56f, times::night}, {.88f, times::night}, {1, times::dawn}};
  const auto next = std::ranges::find_if(hours, [=](const auto& hour) { return hour.part > part; });
  if (next == std::begin(hours)) return next->light;
  const auto& before = *std::prev(next);
  if (next == std::end(hours)) return before.light;
  return Between(before.light, next->light, (part - before.part) / (next->part - before.part));
}
