// A scene for each map, and the short ways into one: without home, account and loading screen.
#pragma once
#include "map_data.h"

void AddScenes();
void Play(const Asset<MapInfoData>& map);  // with all who are in the session, if there is one
