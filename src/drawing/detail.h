// How much of a world is drawn, for devices that can't draw all of it.
//   2: everything
//   1: less sharply, half of the plants, and nothing drifts in the air
//   0: coarsely, no plants, and things cast no shadow but the dark spot under them
#pragma once
#include <array>

#include "per_game.h"

struct DrawnDetail {
  int level = 2;
  float grass = 1;  // the share of the plants that is drawn

  float Sharpness() const { return std::array{.55f, .75f, 1.f}[std::size_t(level)]; }  // of its width and height
};
inline const PerGame<DrawnDetail> detail;
