#pragma once
// Precompiled header of `run` and other modules: what many of their files include.
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>

#include "audio_manager.h"
#include "character_entity.h"
#include "event_bus.h"
#include "game_effects_manager.h"
#include "gameplay_manager.h"
#include "juice_manager.h"
#include "language_manager.h"
#include "skill_launch.h"
