// The two calendars: the daily one begins anew after its last day, the one for new players is there once. A day is
// one of UTC. Nobody loses a reward by staying away.
#pragma once
#include "request_result.h"
#include "saved_records.h"

namespace LoginRewardRules {

QDate Today();
double UntilNextDay();                      // s
QDate TryParseUtcDay(const QString& text);  // of a day or a time; invalid for none

int DailyCycleLength();
bool ClaimedDailyToday(const DailyRewardsData& data);
int NextDailyIndex(const DailyRewardsData& data);
bool HasDailyToClaim(const DailyRewardsData& data);
bool ResetFinishedDailyCycle(DailyRewardsData& data);  // true: it has to be stored

int NewPlayerLength();
int DaysSinceJoin(const NewPlayerRewardsData& data);  // since the first claim, in fact
bool ClaimedNewPlayerToday(const NewPlayerRewardsData& data);
bool NewPlayerFinished(const NewPlayerRewardsData& data);
bool HasNewPlayerToClaim(const NewPlayerRewardsData& data);

// "1": it isn't its turn; "0": it's claimed, or another one was today.
RequestResult CanClaimDaily(const DailyRewardsData& data, int dayIndex);
RequestResult CanClaimNewPlayer(const NewPlayerRewardsData& data, int dayIndex);

// What a claim has changed, for those who may have to take it back. `Start` is the day on which the calendar
// began.
struct CalendarClaim {
  int DayIndex = 0;
  QString StartBefore, LastBefore, StartAfter, LastAfter;
};
CalendarClaim ApplyDailyClaim(int dayIndex);
CalendarClaim ApplyNewPlayerClaim(int dayIndex);

// What has changed since then stays.
void UndoDailyClaim(const CalendarClaim& claim);
void UndoNewPlayerClaim(const CalendarClaim& claim);

}  // namespace LoginRewardRules
