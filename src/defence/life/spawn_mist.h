// By night mist lies where the monsters come from, on devices that draw everything.
#pragma once
#include "drawable.h"

class SpawnMist : public Drawable {
 public:
  float nightAlpha = .5f;
  Colour color{.62f, .68f, .78f};
  float driftDegreesPerSecond = .8f;  // round the core

  bool Showing() const;

  void Draw(Picture& picture) const override;
};
