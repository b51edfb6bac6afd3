// Bands of light in the world: trails behind what moves, and lines.
#pragma once
#include <deque>

#include "drawable.h"

class Trail : public Drawable {
 public:
  float width = .3f;    // m, at its object; it ends in a point
  float seconds = .3f;  // that it takes to fade
  Colour colour = 0xFFF3B0;
  float opacity = .7f;

  void Clear() { marks.clear(); }  // after a jump, or when a pool gives it away again

  void OnEnable() override { Clear(); }
  void LateUpdate() override;
  void Draw(Picture& picture) const override;

 private:
  struct Mark {
    Vector3 at;
    double time;  // s
  };
  std::deque<Mark> marks;  // the latest last
};

void DrawLine(Picture& picture, const std::vector<Vector3>& points, float width, Colour colour, float opacity,
              bool shines = false);

class WorldLine : public Drawable {
 public:
  std::vector<Vector3> points;  // in the world
  float width = .1f;            // m
  Colour colour = 0xFFFFFF;
  float opacity = 1;
  bool shines = false;  // adds light in place of covering

  void Draw(Picture& picture) const override;
};
