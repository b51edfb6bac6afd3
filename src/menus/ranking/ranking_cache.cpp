#include "ranking_cache.h"

#include "backend_manager.h"
#include "secure_prefs.h"

namespace {

const QString lastFetchKey = "rank_last_fetch_unix";

}  // namespace

bool RankingCache::ResetIfAccountChanged() {
  const QString now = AccountKey();
  if (now == owner) return false;
  const bool hadOwner = !owner.isEmpty();
  *this = {};
  owner = now;
  return hadOwner;
}

qint64 RankingCache::LastFetchTime() const {
  if (players.fetchedAt >= 0 || !SecurePrefs::HasKey(lastFetchKey)) return players.fetchedAt;
  return SecurePrefs::GetDecryptedString(lastFetchKey, "-1").toLongLong();
}

void RankingCache::SaveLastFetchTime(qint64 time) {
  players.fetchedAt = time;
  SecurePrefs::SetEncryptedString(lastFetchKey, QString::number(time));
}
