// What the player has bought to dip the arrows in.
#pragma once
#include <vector>

#include "arrow_elements.h"
#include "request_result.h"

namespace ElementUnlocks {

std::vector<ArrowElement> Unlocked();
bool IsUnlocked(ArrowElement element);
RequestResult Buy(ArrowElement element);  // "0": there is none; "1": too expensive; "2": bought already

}  // namespace ElementUnlocks
