#include "newcomer.h"

#include "player_save.h"

namespace {

const QString key = "RUNS_ENDED";

}  // namespace

void CountEndedRun() { SecurePrefs::SetEncryptedInt(key, SecurePrefs::GetDecryptedInt(key) + 1); }

// Accounts are older than this count.
bool IsNewcomer() {
  return SecurePrefs::GetDecryptedInt(key) < 1 && PlayerSave::GetAccountLevel() < 2 && PlayerSave::GetScore() < 1;
}
