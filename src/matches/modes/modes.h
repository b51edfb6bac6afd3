// The kinds of match, a class for each.
#pragma once
#include <memory>

#include "match_mode.h"

Ref<MatchMode> AddMode(GameObject& object, PvpModeType type);

// One that isn't played, and can only say what it is.
std::unique_ptr<const MatchMode> Described(const Asset<PvpModeData>& mode);
