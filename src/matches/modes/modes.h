// The kinds of match, a class for each.
#pragma once
#include "match_mode.h"

Ref<MatchMode> AddMode(GameObject& object, PvpModeType type);
