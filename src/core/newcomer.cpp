#include "newcomer.h"

#include <limits>

#include "player_save.h"

namespace {

const QString key = "RUNS_ENDED";

int EndedRuns() { return SecurePrefs::GetDecryptedInt(key); }

}  // namespace

void CountEndedRun() { SecurePrefs::SetEncryptedInt(key, EndedRuns() + 1); }

// Accounts are older than this count.
bool IsNewcomer() { return EndedRuns() < 1 && PlayerSave::GetAccountLevel() < 2 && PlayerSave::GetScore() < 1; }

int CallsAtHome() {
  constexpr int experienced = 4;  // by this level of the account he has seen it all
  if (IsNewcomer()) return 0;
  const bool knowsAll = EndedRuns() < 1 || PlayerSave::GetAccountLevel() >= experienced;
  return knowsAll ? std::numeric_limits<int>::max() : EndedRuns();
}
