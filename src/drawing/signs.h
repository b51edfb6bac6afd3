// What floats above things, turned to the camera: names and other texts, bars, icons. Each belongs to its object
// and may be lifted above it.
#pragma once
#include "drawable.h"

class WorldText : public Drawable {
 public:
  QString text;
  float lift = 0;     // m above its object's place
  float size = .45f;  // m, the height of a line, times its object's scale
  Colour colour = 0xFFFFFF;
  float opacity = 1;

  void Draw(Picture& picture) const override;
};

class WorldBar : public Drawable {
 public:
  float share = 1;  // 0 … 1
  float lift = 0;   // m
  float width = 1.4f;
  Colour colour = 0x7BE04A;

  void Draw(Picture& picture) const override;
};

class WorldIcon : public Drawable {
 public:
  QString file;                // a picture
  float lift = 0, size = .5f;  // m
  float shift = 0;             // m to the right: several stand side by side
  Colour colour = 0xFFFFFF;
  float opacity = 1;

  void Draw(Picture& picture) const override;
};

// A number that jumps up, hangs a moment and is gone: damage, gold, healing. It needs no object, and
// steps aside where it would cover another one, or the `Foreground`.
struct JumpingNumber {
  Vector3 place;
  int number = 0;
  Colour colour = 0xFFFFFF;
  float size = .6f;     // m
  float seconds = .8f;  // of game time
  float rise = 1.2f;    // m
};
void Show(const JumpingNumber& number);
void DrawJumpingNumbers(Picture& picture);  // for the views
