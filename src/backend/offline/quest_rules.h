// How quests advance.
#pragma once
#include "defence_account.h"
#include "granting.h"
#include "quest_data.h"
#include "request_result.h"
#include "session_records.h"

int ProgressBy(const EndGameQuestProgressData& run, const DefenceCounts& defence, const QuestRequirement& wanted);
void ApplyEndGameProgress(const EndGameQuestProgressData& run, const DefenceCounts& defence);
void RefreshLevelBasedProgress();        // of quests that ask for a level
int ProgressOf(const QuestItem& quest);  // a level counts once it is reached, whether or not that is stored yet

// "2": unknown; "0": claimed before; "1": not done yet.
RequestResult TryCompleteQuest(int questId, ItemSource items = ItemSource::Device);
void RenewDailyQuests();  // once a day, which begins at midnight UTC
