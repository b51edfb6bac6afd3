// A scene for each map, and the short ways into one: without home, account and loading screen.
#pragma once
#include "map_data.h"
#include "task.h"

void AddScenes();
void Play(const Asset<MapInfoData>& map);  // with all who are in the session, if there is one
// Who comes first opens the map; the others are led there. The answer is empty, or the runner's reason why not.
Task<std::string> PlayTogether(Asset<MapInfoData> map);
