// The number that jumps off whoever is hurt.
#pragma once
#include "vector.h"

namespace DamagePopup {

// Of this player. What foes lose is white, and orange if it is critical; what friends lose is red,
// and small if they are only summoned.
enum class Victim { Foe, Friend, Summon };

void Show(int amount, Vector3 worldPos, bool critical, Victim victim = Victim::Foe);  // critical ones are larger

}  // namespace DamagePopup
