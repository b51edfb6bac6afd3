// What the first victory on a map brings, once for each account.
#pragma once
#include "map_data.h"

void ClaimFirstClear(const MapInfoData& map, const CharacterData& hero);  // nothing unless it is pending

void AddCurrency(const QString& coinId, int amount);  // as much as the account may hold
