// What a map or a quest gives besides currency and experience: a hero, an icon, a frame or an item. Empty if
// nothing.
#pragma once
#include "quest_data.h"
#include "reward_data.h"

BattlePassItem GiftOf(const MapInfoData& map);  // for the first win
BattlePassItem GiftOf(const QuestItem& quest);
