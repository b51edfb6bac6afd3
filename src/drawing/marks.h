// Marks on the ground: where a blow will land, where one aims, what is chosen, how far something reaches.
#pragma once
#include "drawable.h"

// Seen from above, along z. Lengths are metres.
struct MarkShape {
  float radius = 1, inner = 0, angle = 360;  // a disc, a ring, or a cone of so many degrees
  float width = 0;                           // above 0: a lane of this width, `radius` long, from its start

  static MarkShape Disc(float radius) { return {radius}; }
  static MarkShape Ring(float inner, float radius) { return {radius, inner}; }
  static MarkShape Cone(float radius, float degrees) { return {radius, 0, degrees}; }
  static MarkShape Lane(float length, float width) { return {length, 0, 0, width}; }

  bool Covers(Vector3 at) const;
};

class GroundMark : public Drawable {
 public:
  MarkShape shape;
  Colour colour = 0xFF4A32;
  float opacity = 1;
  float filled = 0;     // share: from the middle outwards, or along the lane
  float inside = .2f;   // opacity of what isn't filled yet
  float fill = .38f;    // of what is
  float border = .12f;  // m; 0: none
  bool warns = false;   // lies over crops and loot; a light line shows its border through whoever stands on it
  bool points = false;  // a lane or a cone: arrows run along it, the way that something will come

  void Draw(Picture& picture) const override;
};

// Where blows will land, as one sees it now. What is less important steps back there.
class WarnedGround {
 public:
  explicit WarnedGround(const Camera& camera);
  bool IsBehind(Vector3 at) const;  // whoever is at that place covers some

 private:
  struct Area {
    Place place;
    MarkShape shape;
  };
  const Vector3 eye;
  std::vector<Area> areas;
};

// Triangles with a colour in each corner, made while the game runs.
class FlatMesh : public Drawable {
 public:
  struct Corner {
    Vector3 at;  // on its object
    Colour colour;
    float opacity = 1;
  };
  std::vector<Corner> corners;
  std::vector<int> triangles;  // three numbers of corners each

  void Draw(Picture& picture) const override;
};
