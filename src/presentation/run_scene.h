// Adds a scene for each map. `StartRunOnMap()` starts one directly, without hub and loading screen.
#pragma once
#include "map_data.h"

void AddMapScenes();
void StartRunOnMap(const Asset<MapInfoData>& map);  // with everybody in the session, if there is one
