#pragma once
#include <memory>

#include "match_mode.h"

Ref<MatchMode> AddMatchMode(GameObject& object, PvpModeType type);

// Creates a mode only to describe it, in the lobby and on the result screen.
std::unique_ptr<const MatchMode> CreateModeForDisplay(const Asset<PvpModeData>& mode);
