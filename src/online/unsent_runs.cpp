#include "unsent_runs.h"

#include <algorithm>

#include "backend_manager.h"
#include "secure_prefs.h"
#include "storage.h"

struct UnsentRunList {
  Q_GADGET
  FIELD(QList<UnsentRun>, runs)
  bool operator==(const UnsentRunList&) const = default;
};

namespace {

const QString unsentKey = "RUNS_UNSENT";

QList<UnsentRun> ReadUnsent() { return SecurePrefs::GetDecryptedObjectFromFile<UnsentRunList>(unsentKey).runs; }

QList<UnsentRun> Others(const QString& id) {
  QList<UnsentRun> others = ReadUnsent();
  others.removeIf([&](const UnsentRun& run) { return run.id == id; });
  return others;
}

}  // namespace

void UnsentRuns::Store(const UnsentRun& run) {
  SecurePrefs::SetEncryptedObjectToFile(unsentKey, UnsentRunList{Others(run.id) << run});
}

void UnsentRuns::Remove(const QString& id) {
  const QList<UnsentRun> others = Others(id);
  others.isEmpty() ? SecurePrefs::DeleteKeyFromFile(unsentKey)
                   : SecurePrefs::SetEncryptedObjectToFile(unsentKey, UnsentRunList{others});
}

bool UnsentRuns::WouldBeReportedAgainAfterRestart(const QString& id) {
  if (storage->LastSaveSucceeded()) return false;
  const QList<UnsentRun> storedRuns = SecurePrefs::GetDecryptedObjectFromDisk<UnsentRunList>(unsentKey).runs;
  return std::ranges::any_of(storedRuns, [&](const UnsentRun& run) { return run.id == id && !run.isTold; });
}

QList<UnsentRun> UnsentRuns::OfThisAccount() {
  QList<UnsentRun> runs = ReadUnsent();
  runs.removeIf([](const UnsentRun& run) { return run.account != AccountKey(); });
  return runs;
}

bool UnsentRuns::WillBeReported(const EndGameSessionData& session) {
  return std::ranges::any_of(ReadUnsent(),
                             [&](const UnsentRun& run) { return run.session == session && !run.isTold; });
}

#include "unsent_runs.moc"
