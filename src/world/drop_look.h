// Draws all drops of the pool beside it. How they hop, turn and glint is a matter of the clock alone: what isn't
// seen costs nothing. Where gold and gems would carpet the ground and hide the monsters, one stands for its heap.
#pragma once
#include "drawable.h"

class DropEntity;
class WarnedGround;

class DropLook : public Drawable {
 public:
  void Draw(Picture& picture) const override;

 private:
  // Gold or a gem that lies still.
  struct Change {
    std::uint64_t heap;  // the same for all of a kind on one patch of ground
    std::uint64_t rank;  // the dearest is the least
    const DropEntity* drop;
    Vector3 place;
  };

  void DrawChange(Picture& picture, const WarnedGround& warned) const;
  static void DrawOne(Picture& picture, const WarnedGround& warned, const DropEntity& drop, Vector3 ground,
                      float plenty = 0);

  mutable std::vector<Change> change;  // of the picture; kept for its memory
};
