// What floats above a hero's head: health, energy, shield, shots, level, name, and what is on him.
#pragma once
#include <QString>

#include "drawable.h"

class OverheadDisplay : public Drawable {
 public:
  enum class Side { Own, Ally, Enemy };

  Side side = Side::Own;
  float health = 1, lostHealth = 1;  // shares; the second falls behind the first
  float energy = 1, shield = 0;
  bool showsEnergy = false;
  int healthNumber = 0, level = 0;
  bool isInvincible = false, hasBuff = false, hasDebuff = false, hasShield = false;
  QString name;     // shown as it is written
  QString message;  // "Not enough MP to use skill."

  struct Shot {
    float filled = 1;
    Colour colour;
    float opacity = 1;
  };
  std::vector<Shot> shots;  // none: they aren't counted
  float shotsShift = 0;     // m to the right

  float lift = 2.2f;  // m above the hero's place

  void Draw(Picture& picture) const override;
};
