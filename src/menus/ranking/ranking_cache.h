// The rankings as the server told them last. They outlast the room that shows them, and belong to one account.
#pragma once
#include "guild_records.h"
#include "per_game.h"
#include "player_records.h"

struct RankingCache {
  template <class T> struct Listing {
    QList<T> rows;
    qint64 fetchedAt = -1;  // s since 1970
    bool isKnown = false, hasFailed = false;
  };

  Listing<RankingRow> players;
  Listing<GuildSummaryData> guilds;
  int ownRank = -1;
  bool showsGuilds = false;  // as the player left the room
  QString owner;

  // Forgets all if it is another account's. Says whether it was.
  bool ResetIfAccountChanged();

  // Of the device: it keeps somebody from asking anew with each start of the game.
  qint64 LastFetch() const;
  void SaveLastFetch(qint64 time);

  static inline const PerGame<RankingCache> Singleton;
};
