// How far this player has come in the campaign. It stays on the device.
#pragma once
#include "campaign_maps.h"

namespace CampaignProgress {

constexpr const char* ClearedKey = "KX_CAMPAIGN_CLEARED";

int Cleared();  // maps, from the first
void MarkWon(int index);

}  // namespace CampaignProgress
