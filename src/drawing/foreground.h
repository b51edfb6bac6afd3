// What has to be read, whatever else happens there. It is drawn over all that is `Drawable`, and numbers that jump
// keep away from it.
#pragma once
#include <optional>

#include "game_object.h"
#include "picture.h"

class Foreground : public Component {
 public:
  // As one sees it.
  struct Room {
    Vector3 middle;
    float width = 0, height = 0;  // m
  };

  virtual std::optional<Room> Taken() const = 0;  // none: nothing is shown
  virtual void Draw(Picture& picture) const = 0;
};
