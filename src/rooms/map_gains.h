// What the first wins on these maps bring together: money first, things last.
#pragma once
#include "map_data.h"
#include "reward_tile.h"

QList<RewardTile> GainsOf(const QList<Asset<MapInfoData>>& maps);
