// Flat shapes that lie on the ground: z is ahead, lengths in m, angles in degrees. They say what each corner is
// for; its colour comes when they are drawn.
#pragma once
#include <vector>

#include "picture.h"

class AimMesh {
 public:
  enum class Role { Fill, Edge, Shadow, Accent };
  struct Tint {
    Colour colour;
    float fill = 0, edge = 0, shadow = 0;  // opacity
  };

  // Each replaces what was there.
  void Sector(float radius, float angle, float start, float edge, bool sideEdges, float shadow);
  void Band(float inner, float outer, float angle, float edge, float shadow);
  void Ring(float radius, float width, int dashes, float shadow);  // dashes 0: all round
  void Line(float length, float width, float start, float edge, float shadow, int chevrons);
  void Ribbon(float height, float width, int dashes);  // a bow in the air, 1 m long
  void Star(float radius, int spikes);
  void Bar(float width, float depth);
  void Segment(float width);  // 1 m long

  void Draw(Picture& picture, const Place& place, const Tint& tint) const;

 private:
  struct Corner {
    Vector3 at;
    Role role;
    float strength;  // of fills and shadows, which fade
  };

  void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Role role, float ab = 1, float cd = 1);
  void Arc(float inner, float outer, float angle, Role role, float innerStrength = 1, float outerStrength = 1);
  void SideEdges(float from, float to, float angle, float edge, float shadow);
  void Strip(Vector3 from, Vector3 to, float thickness, Role role);

  std::vector<Corner> corners;  // three for each triangle
};
