// Shows what a hero can buy by standing somewhere: the circle on the ground, which fills while he waits, and
// before it, where it covers no hero, a tag with the price and what to do.
#pragma once
#include <optional>

#include "drawable.h"

class PricePanel : public Drawable {
 public:
  float radius = 0;  // m of the circle; 0: nothing is on offer
  Colour colour = 0xFFD54A;
  QString (*offer)() = nullptr;  // what the tag says
  bool hasBeacon = false;        // a light that is seen from afar

  bool isShown = false;             // the tag
  int price = 0;                    // below 1: free
  bool isShort = false;             // of gold
  float progress = 0;               // 0 … 1
  std::optional<Vector3> tagPlace;  // in the world; none: before the circle

  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  void DrawCircle(Picture& picture, Vector3 middle) const;
  void DrawTag(Picture& picture, Vector3 middle) const;

  float grown = 0;  // 0 … 1: the tag pops up
};
