// The scenes of the game: one where a hero is chosen, and one for each map.
#pragma once
#include "map_data.h"
#include "task.h"

void AddScenes();
void OpenHome();
void Play(const Asset<MapInfoData>& map);
// With those who do so too; the first one's map counts. The answer is empty, or the runner's reason why not.
Task<std::string> PlayTogether(Asset<MapInfoData> map);
bool CanPlayAgain();                         // where several play, only their master can
void PlayOn(const Asset<MapInfoData>& map);  // with all who are in the session
