// Heroes who come at the same moment stand apart, though every device places its own.
#pragma once
#include <cmath>
#include <cstddef>

#include "vector.h"

// Where the one of this number stands, so many metres from the middle.
inline Vector3 PlaceRound(Vector3 middle, float radius, std::ptrdiff_t number) {
  const float turn = 2.4f * float(number);  // so no two ever have the same direction
  return middle + Vector3{std::sin(turn), 0, std::cos(turn)} * radius;
}
