// Draws all drops of the pool beside it. How they hop, turn and glint is a matter of the clock alone: what isn't
// seen costs nothing.
#pragma once
#include "drawable.h"

class DropEntity;

class DropLook : public Drawable {
 public:
  void Draw(Picture& picture) const override;

 private:
  static void Draw(Picture& picture, const DropEntity& drop, Vector3 ground);
};
