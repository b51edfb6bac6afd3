// What the server says about guilds, as players read it.
#pragma once
#include <QDateTime>

#include "guild_data.h"

namespace GuildUiUtil {

int MaxMembers();
PictureName ResolveGuildIcon(const QString& iconId);

qint64 ParsePoints(const QString& points);  // 0 for what can't be read
QString FormatNumber(qint64 value);         // 1,234,567

QString NormalizeJoinPolicy(const QString& policy);  // "OPEN", "CLOSED", or else "REQUEST"
QString JoinPolicyLabel(const QString& policy);

GuildMemberRole ParseRole(const QString& role);
int RolePriority(const QString& role);  // the leader comes first
QString RoleLabel(const QString& role);

// A moment is a date, or the seconds or milliseconds since 1970. What can't be read has no text.
QDateTime ParseUtc(const QString& value);
QString FormatTimeAgo(const QString& timestamp);
QString FormatTimeLeft(const QString& timestamp);

QString DescribeStatus(const QString& code);  // of a result, such as "guild_full"

}  // namespace GuildUiUtil
