// How far this player has come on the maps.
#pragma once
#include "map_data.h"

bool IsUnlocked(const MapInfoData& map);
bool IsWon(const MapInfoData& map);                          // and has brought what the first victory brings
Asset<MapInfoData> MapAfter(const Asset<MapInfoData>& map);  // of the same kind; none after the last

int EntryPriceOf(const MapInfoData& map);  // in the map's currency; 0: it's free

// The first win brings something, and this player hasn't claimed it yet.
bool IsFirstClearPending(const MapInfoData& map);
