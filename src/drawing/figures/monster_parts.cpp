#include "monster_parts.h"

using namespace palette;

Mesh RottenEye(float size) {
  return Oval(size, size * 1.1f, acid.Glowing(.7f), 8) +
         UprightShape({{0, size * .85f}, {-size * .32f, 0}, {0, -size * .85f}, {size * .32f, 0}}, ink)
             .At(0, 0, .008f);
}

Mesh AngryEyes(float size, float fromMiddle) {
  const Mesh lid = UprightShape({{-size * 1.2f, size * .45f},
                                 {size * 1.25f, size * 1.1f},
                                 {size * 1.25f, size * 1.6f},
                                 {-size * 1.1f, size * 1.35f}},
                                ink);
  return MirroredPair((RottenEye(size) + lid.At(0, 0, .012f)).At(fromMiddle, 0, 0));
}

Mesh Foot(float width, float length, Color color) {
  return Ball(width, width * .7f, length, color.Lit(.7f), color, 6, 3).At(0, width * .5f, length * .25f);
}

Profile RoundBody(float radius, float height, float middle, Color low, Color high, int rings) {
  Profile profile = EggProfile(radius, height, low.Glossy(.3f), high.Glossy(.3f), rings);
  for (LatheRing& ring : profile) ring.height += middle - .4f * height;
  return profile;
}

Mesh FeatherFan(int count, float length, float width, float spread, Color rim, Color middle) {
  Mesh fan;
  for (int i = 0; i < count; ++i)
    fan += Cushion(Feather(length * (1 - .12f * i), width), width * .3f, rim, middle)
               .Roll(spread * i)
               .At(0, 0, -.03f * i);
  return fan;
}

Mesh FangedMouth(float width) {
  const Mesh mouth = UprightShape({{-.5f, .16f}, {0, .06f}, {.5f, .16f}, {.28f, -.16f}, {-.28f, -.16f}}, ink) +
                     MirroredPair(UprightShape({{.08f, .1f}, {.3f, .14f}, {.18f, -.06f}}, white).At(0, 0, .008f));
  return mouth.Scale(width, width, 1);
}

Mesh Crown(float radius, Color band, Color points) {
  const float high = radius * .36f;
  const Mesh point =
      Cone(radius * .3f, radius * .75f, points.Mixed(band, .2f), points, 4).Scale(1, 1, .5f).Pitch(14);
  return Lathed({{radius * .88f, 0, band.Lit(.7f)},
                 {radius, high, band},
                 {radius * .86f, high, band.Lit(.7f)},
                 {radius * .82f, 0, band.Lit(.6f)}},
                12) +
         RepeatedAround(6, point.At(0, high * .85f, radius * .9f));
}
