// How far this player has come in the campaign. It stays on the device.
#pragma once
#include "campaign_maps.h"
#include "per_game.h"

namespace CampaignProgress {

constexpr const char *ClearedKey = "KX_CAMPAIGN_CLEARED", *PathsSeenKey = "KX_CAMPAIGN_PATHS_SEEN";

inline const PerGame<bool> Paused;  // while it is, a defence neither opens a map nor brings chests

int Cleared();  // maps, from the first
void MarkWon(int index);

int PathsSeen();  // from map to map, that the player has watched being drawn
void SetPathsSeen(int count);

}  // namespace CampaignProgress
