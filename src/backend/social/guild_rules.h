// What a role may do, and how a guild gains levels.
#pragma once
#include "guild_records.h"

QString RoleName(GuildMemberRole role);  // "LEADER", "OFFICER" or "MEMBER"
GuildPermissionsData PermissionsFor(GuildMemberRole role);
bool Outranks(const QString& role, const QString& other);

int GuildExpForLevel(int level);  // from it to the next one; 0: it goes no further

qint64 AddUp(qint64 sum, int more);  // at most what fits

struct GuildProgress {
  int level = 1;
  qint64 exp = 0;  // inside the level
  bool operator==(const GuildProgress&) const = default;
};
GuildProgress ApplyGuildExp(const GuildProgress& before, int gain);
