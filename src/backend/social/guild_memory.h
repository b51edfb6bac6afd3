// What `GuildLocalState` keeps. Only for its own files.
#pragma once
#include <QDateTime>
#include <QMap>

#include "foresight.h"
#include "guild_local_state.h"

struct GuildMemory {
  Foresight<GuildModel, GuildLocalOp> guild{OnAnswer, [] { GuildLocalState::Changed->TellSoon(); }};
  QString owner;
  GuildLocalState::Fetch fetch;
  int account = 0;  // another number with each

  // All that goes with the account.
  struct Notes {
    QDateTime told;  // the snapshot, by the clock on the wall
    bool fetched = false, primed = false, needsRefresh = false;
    std::optional<Completion<bool>> refresh;                        // under way
    QString loginHint;                                              // the guild's id, as the account had it
    std::optional<double> requestsAt, bansAt, questsAt, invitesAt;  // s of real time
    QMap<QString, double> sentAt;                                   // the same, of requests to guilds

    QString rankGuildId, rankText;
    QDateTime rankTold;
    struct Page {
      QList<GuildSummaryData> guilds;
      double second = 0;
    };
    QMap<QString, Page> pages;
    QMap<QString, GuildSummaryData> known;
  };
  Notes notes;

  void Save() const;
  void Load();

  static double AgeOf(const QDateTime& told);  // s
  static void OnAnswer(const GuildLocalOp& op, const RequestResult& result);
};
inline const PerGame<GuildMemory> guildMemory;
