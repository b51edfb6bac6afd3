// How far this player has come on the maps.
#pragma once
#include "map_data.h"

bool IsUnlocked(const MapInfoData& map);
Asset<MapInfoData> MapAfter(const Asset<MapInfoData>& map);  // of the same kind; none after the last

bool HasFirstClearReward(const MapInfoData& map);  // for anybody
bool IsFirstClearPending(const MapInfoData& map);  // it hasn't been claimed
