#include "unsent_progress.h"

#include "ciphers.h"
#include "secure_prefs.h"

struct UnsentProgressList {
  Q_GADGET
  FIELD(QList<UnsentProgress>, notes)
  bool operator==(const UnsentProgressList&) const = default;
};

namespace {

using ProgressList = QList<UnsentProgress>;

ProgressList LoadAll() {
  return SecurePrefs::GetDecryptedObject<UnsentProgressList>(UnsentProgress::PrefsKey).notes;
}

void StoreAll(const ProgressList& notes) {
  notes.isEmpty() ? SecurePrefs::DeleteKey(UnsentProgress::PrefsKey)
                  : SecurePrefs::SetEncryptedObject(UnsentProgress::PrefsKey, UnsentProgressList{notes});
}

}  // namespace

QString SentSave::HashOf(const QString& save) { return Sha256(save.toUtf8()).toHex(); }

bool UnsentProgress::HasAny() const {
  return copies.size() > 1 || !(save.isEmpty() && wallet.isEmpty() && heroes.isEmpty() && scrap.isEmpty());
}

void UnsentProgress::Store() const {
  ProgressList notes = LoadAll();
  notes.removeIf([&](const UnsentProgress& note) { return note.userId == userId; });
  if (HasAny()) notes << *this;
  StoreAll(notes);
}

UnsentProgress UnsentProgress::TakeStored(int userId) {
  ProgressList notes = LoadAll();
  const auto own = std::ranges::find(notes, userId, &UnsentProgress::userId);
  if (own == notes.end()) return {};
  const UnsentProgress note = notes.takeAt(own - notes.begin());
  StoreAll(notes);
  return note;
}

#include "unsent_progress.moc"
