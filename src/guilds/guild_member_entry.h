// What a list of the guild says of a person: of a member, of one who wants to join, of one who is banned.
#pragma once
#include "guild_records.h"
#include "player_records.h"

struct GuildMemberEntry {
  Q_GADGET
  FIELD(int, userId)
  FIELD(QString, requestId)  // of one who wants to join
  FIELD(QString, name)
  FIELD(QString, icon)  // pictures; none: this game doesn't have it
  FIELD(QString, frame)
  FIELD(int, place)         // among the members; 0: he is none
  FIELD(QString, points)    // only of members, like the next three
  FIELD(QString, role)      // in words
  FIELD(int, rank, -1)      // the same as `GuildMemberRole`
  FIELD(QString, presence)  // "online", "playing" or "offline"
  FIELD(QString, line)      // below the name
  FIELD(QString, note)      // what he wrote when he asked to be let in
  FIELD(bool, hasSettings)  // something can be done with him
  bool operator==(const GuildMemberEntry&) const = default;
};

GuildMemberEntry EntryOf(const GuildMemberSummaryData& member, int place = 0,
                         const GuildPermissionsData& may = {});
GuildMemberEntry EntryOf(const GuildJoinRequestData& request);
GuildMemberEntry EntryOf(const GuildBanData& ban, const FriendSummaryData& profile);

// What one who may do so much could do to somebody of this role. Whether he may do it to this very one, is found
// out when he does it.
struct MemberDeeds {
  Q_GADGET
  FIELD(bool, promote)
  FIELD(bool, demote)
  FIELD(bool, kick)
  FIELD(bool, handOver)  // the leadership
  FIELD(bool, ban)
  bool operator==(const MemberDeeds&) const = default;
};
MemberDeeds DeedsFor(const GuildPermissionsData& may, const QString& role);
