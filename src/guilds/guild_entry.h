// A guild as somebody sees it who isn't in it: one of a list, or one that has invited him.
#pragma once
#include "guild_records.h"

struct GuildEntry {
  Q_GADGET
  FIELD(QString, id)  // of the invitation, if it is one
  FIELD(QString, name)
  FIELD(QString, emblem)
  FIELD(int, place)     // among the best; 0: it isn't told
  FIELD(QString, line)  // who leads it, or who has invited him and when
  FIELD(int, level)
  FIELD(QString, members)  // 12/30
  FIELD(QString, points)
  FIELD(QString, policy)  // "OPEN", "REQUEST" or "CLOSED"
  FIELD(QString, policyName)
  FIELD(QString, deed)  // what a press does, or why there is nothing to press
  FIELD(bool, isOpen)   // to him, now
  bool operator==(const GuildEntry&) const = default;
};

enum class Asked { No, Now, Earlier };  // to be let in
GuildEntry EntryOf(const GuildSummaryData& guild, int place, const QString& leader, Asked asked);
GuildEntry EntryOf(const GuildInviteData& invitation);

QString EmblemOf(const QString& iconId);  // as a picture; an unknown one has the sign of all guilds

// One that a guild can choose.
struct GuildIconEntry {
  Q_GADGET
  FIELD(QString, id)
  FIELD(QString, name)
  FIELD(QString, picture)
  bool operator==(const GuildIconEntry&) const = default;
};
QList<GuildIconEntry> FreeEmblems();
GuildIconEntry FreeEmblem(const QString& id);  // without a name: none can be chosen that is called so
