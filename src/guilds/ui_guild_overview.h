// The player's guild: who it is at the left; what its members do together in tabs.
#pragma once
#include "guild_local_state.h"
#include "guild_tabs.h"
#include "moment.h"

// What the guild's card says.
struct GuildCard {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, emblem)
  FIELD(int, level)
  FIELD(double, part)     // of the way to the next level; 1 at the last one too
  FIELD(QString, exp)     // 120/400
  FIELD(QString, toNext)  // what is missing
  FIELD(QString, message)
  FIELD(bool, hasMessage)
  FIELD(QString, points)
  FIELD(QString, members)  // 12/30
  FIELD(QString, online)
  FIELD(QString, leader)
  FIELD(QString, role)    // the player's own
  FIELD(int, rank)        // the same as `GuildMemberRole`
  FIELD(QString, policy)  // "OPEN", "REQUEST" or "CLOSED"
  FIELD(QString, policyName)
  bool operator==(const GuildCard&) const = default;
};

GuildCard CardOf(const GuildSnapshotData& snapshot);
QString LeaderName(const QList<GuildMemberSummaryData>& members);

// The place of a guild among the best, as a player reads it.
QString RankText(const QList<GuildSummaryData>& best, const QString& guildId);

class UIGuildOverview : public GuildPage {
  Q_OBJECT
  SHOWN(GuildCard, card)
  SHOWN(QString, rank)
  SHOWN(bool, isFetching)  // how it is now
  SHOWN(QVariantList, tabs)
  SHOWN(int, tab)
  SHOWN(QObject*, page, nullptr)  // of the tab

 public:
  Q_INVOKABLE void ShowTab(int index);
  Q_INVOKABLE void Refresh();

  double ReadingTime() const override { return pages.Seen() ? pages.Seen()->ReadingTime() : 2.5; }
  bool CloseInside() override;
  void OnDisable() override { pages.Hide(); }

 protected:
  void Read() override;

 private:
  Task<> Fetch();
  void ReadTabs(const GuildSnapshotData& guild);
  void ReadRank(const QString& guildId);
  Task<> AskForRank(QString guildId);

  QString guildId, chosen;  // the tab, by its icon
  GuildPages pages;
  bool isAsking = false;  // for the rank
  Moment asked;
};
