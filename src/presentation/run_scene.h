// The scenes of the game: one where a hero is chosen, and one for each map.
#pragma once
#include "map_data.h"

void AddScenes();
void OpenHome();
void Play(const Asset<MapInfoData>& map);
void PlayTogether(const Asset<MapInfoData>& map);  // with those who do so too; their map counts
bool CanPlayAgain();                               // where several play, only their master can
void PlayAgain();
