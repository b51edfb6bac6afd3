// Whatever can be seen puts itself into each picture that is made of the game.
#pragma once
#include "game_object.h"
#include "picture.h"

class Drawable : public Component {
 public:
  virtual void Draw(Picture& picture) const = 0;
};
