// What drifts over a map, wherever the camera looks. It keeps nothing: all follows from the place and the time.
#pragma once
#include "drawable.h"

class Air : public Drawable {
 public:
  // How much there is of each, 0 … 1.
  float clouds = 0;     // one sees their shadows
  float fireflies = 0;  // they come out with the lamps
  float lantern = 0;    // a warm light round the hero
  float spores = 0;     // that rise from the ground
  float snow = 0;       // that falls
  float aurora = 0;     // its light on the ground, with the lamps

  void Draw(Picture& picture) const override;

 private:
  void DrawLantern(Picture& picture) const;
  void DrawSpores(Picture& picture) const;
  void DrawSnow(Picture& picture) const;
  void DrawAurora(Picture& picture) const;
};
