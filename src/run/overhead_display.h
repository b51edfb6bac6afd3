// What floats above a hero's head: health, energy, shield, shots, level, name, and what is on him.
#pragma once
#include <QString>

#include "foreground.h"

class OverheadDisplay : public Foreground {
 public:
  enum class Side { Own, Ally, Enemy };
  static Colour ColourOf(Side side);

  struct Shot {
    float filled = 1;  // share
    Colour colour;
    float opacity = 1;
  };

  Side side = Side::Own;
  bool isMarked = false;             // also on the ground
  float health = 1, lostHealth = 1;  // shares; the second follows the first
  int points = 0;                    // of health
  float shield = 0;                  // share of the health he can have
  float energy = 1;
  int level = 1;
  bool isInvincible = false, hasBuff = false, hasDebuff = false;
  QString name;
  QString message;          // for a moment
  std::vector<Shot> shots;  // none: nobody counts them
  float shotsShift = 0;     // m to the right

  float lift = 2.5f;  // m above the hero's place

  std::optional<Room> Taken() const override;
  void Draw(Picture& picture) const override;
};
