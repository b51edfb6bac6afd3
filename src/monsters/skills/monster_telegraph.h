// A warning on the ground: it fills until its attack lands, flashes, and goes by itself. What is too small or too
// short to be seen shows nothing.
//   MonsterTelegraph::Circle(place, 1.5f, .8f, 0xFF3829);
#pragma once
#include "marks.h"

class MonsterTelegraph : public GroundMark {
 public:
  static constexpr float FlashTime = .12f;  // s

  static void Circle(Vector3 center, float radius, float duration, Colour color);
  static void Line(Vector3 origin, Vector3 dir, float length, float width, float duration, Colour color);
  static void Cone(Vector3 origin, Vector3 dir, float radius, float angle, float duration, Colour color);

  float TimeLeft() const { return duration - elapsed; }  // s until the attack; below 0 while it flashes

  void Update() override;

 private:
  static void Show(const MarkShape& shape, Vector3 place, Vector3 dir, float duration, Colour color);

  Colour plainColour;
  float duration = 0, elapsed = 0;  // s of the match
};
