#include "ranking_cache.h"

#include "backend_manager.h"
#include "secure_prefs.h"

namespace {

const QString lastFetchKey = "rank_last_fetch_unix";

}  // namespace

void RankingCache::ResetIfAccountChanged() {
  const QString now = AccountKey();
  if (now == owner) return;
  *this = {};
  owner = now;
}

qint64 RankingCache::PlayerRankingFetchTime() const {
  if (players.fetchedAt >= 0 || !SecurePrefs::HasKey(lastFetchKey)) return players.fetchedAt;
  return SecurePrefs::GetDecryptedString(lastFetchKey, "-1").toLongLong();
}

void RankingCache::SavePlayerRankingFetchTime(qint64 time) {
  players.fetchedAt = time;
  SecurePrefs::SetEncryptedString(lastFetchKey, QString::number(time));
}
