#include "newcomer.h"

#include <limits>

#include "dates.h"
#include "player_save.h"

namespace {

const QString runsKey = "RUNS_ENDED", lastDayKey = "LAST_DAY_AT_HOME", returnsKey = "RETURNS_HOME";

int EndedRuns() { return SecurePrefs::GetDecryptedInt(runsKey); }
int Returns() { return SecurePrefs::GetDecryptedInt(returnsKey); }

}  // namespace

void CountEndedRun() { SecurePrefs::SetEncryptedInt(runsKey, EndedRuns() + 1); }

void CountDayAtHome() {
  const int today = int(calendar->now().toUTC().date().toJulianDay()),
            last = SecurePrefs::GetDecryptedInt(lastDayKey);
  if (today == last) return;
  SecurePrefs::SetEncryptedInt(lastDayKey, today);
  if (last > 0) SecurePrefs::SetEncryptedInt(returnsKey, Returns() + 1);
}

// Accounts are older than this count.
bool IsNewcomer() { return EndedRuns() < 1 && PlayerSave::GetAccountLevel() < 2 && PlayerSave::GetScore() < 1; }

int CallsAtHome() {
  constexpr int experienced = 4;  // by this level of the account he has seen it all
  if (IsNewcomer()) return 0;
  const bool knowsAll = EndedRuns() < 1 || PlayerSave::GetAccountLevel() >= experienced;
  return knowsAll ? std::numeric_limits<int>::max() : EndedRuns() + Returns();
}
