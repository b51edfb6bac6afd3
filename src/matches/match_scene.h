// A scene for each arena. Which mode is played there the session says, by its property "mode".
#pragma once
#include "pvp_mode_data.h"

void AddMatchScenes();                      // on every peer in the same place of the list
int MatchSceneOf(const PvpModeData& mode);  // its number, for `runner->LoadScene`
