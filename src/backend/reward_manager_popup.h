// The rewards of first wins and of matches that wait to be collected at home. It shows nothing itself: a popup
// asks it.
#pragma once
#include "per_game.h"
#include "reward_records.h"
#include "task.h"

class RewardManagerPopup {
 public:
  static inline const PerGame<RewardManagerPopup> Singleton;

  void RegisterMapCompleted(int mapId);  // nothing if it brings nothing, or was claimed
  void RegisterMatchWon(const QString& pvpRawKey);
  static bool HasLocalMapClaimed(int mapId);
  QList<int> GetLocalUnclaimedMaps() const;
  QStringList GetLocalUnclaimedPvpRewards() const { return pendingKeys; }

  // Of a map, or with map 0 of a match.
  void MarkClaimed(int mapId, const QString& pvpRawKey);
  void RestorePending(int mapId, const QString& pvpRawKey);

  // The backend's list instead of the own one, as after each login.
  void ApplyServerPending(const QList<PendingCompletionRewardEntry>& pending);
  void MarkMapsClaimed(const QList<int>& mapIds);  // as the server has them
  static Task<bool> StartSyncFromServerAsync();    // asks for that list; false: without an answer all stays

 private:
  QList<int> pendingMaps;
  QStringList pendingKeys;
};
