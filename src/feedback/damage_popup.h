// The number that jumps off whoever is hurt.
#pragma once
#include "vector.h"

namespace DamagePopup {

void Show(int amount, Vector3 worldPos, bool critical);  // critical ones are larger, and orange

}
