// How quests advance.
#pragma once
#include "request_result.h"
#include "session_records.h"

void ApplyEndGameProgress(const EndGameQuestProgressData& run);
void RefreshLevelBasedProgress();             // of quests that ask for a level
RequestResult TryCompleteQuest(int questId);  // "2": unknown; "0": claimed before; "1": not done yet
void RenewDailyQuests();                      // once a day, which begins at midnight UTC
