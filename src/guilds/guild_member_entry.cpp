#include "guild_member_entry.h"

#include "game_instance.h"
#include "guild_local_state.h"
#include "guild_ui_util.h"
#include "language_manager.h"

namespace {

template <class T> QString PictureOf(const QList<Asset<T>>& all, QString T::*id, const QString& wanted) {
  for (const Asset<T>& one : all)
    if (((*one).*id).compare(wanted.trimmed(), Qt::CaseInsensitive) == 0) return one->icon.name;
  return "";
}

GuildMemberEntry Person(int userId, const QString& name, const QString& iconId, const QString& frameId) {
  const GameInstance& data = *GameInstance::Singleton;
  return {.userId = userId,
          .name = name.trimmed().isEmpty() ? "U" + QString::number(userId) : name,
          .icon = PictureOf(data.iconItems, &IconItem::iconId, iconId),
          .frame = PictureOf(data.frameItems, &FrameItem::frameId, frameId)};
}

QString Joined(QStringList parts) {
  parts.removeAll("");
  return parts.join("  ·  ");
}

}  // namespace

GuildMemberEntry EntryOf(const GuildMemberSummaryData& member, int place, const GuildPermissionsData& may) {
  GuildMemberEntry entry = Person(member.userId, member.displayName, member.iconId, member.frameId);
  const bool isOwn = member.userId == GuildLocalState::MyUserId(), isOnline = member.isOnline || isOwn;
  const bool isPlaying = isOnline && !member.currentRoomId.trimmed().isEmpty();
  entry.place = std::max(place, 0);
  entry.points = GuildUiUtil::FormatNumber(GuildUiUtil::ParsePoints(member.memberPoints));
  if (!member.role.trimmed().isEmpty()) {
    entry.role = GuildUiUtil::RoleLabel(member.role);
    entry.rank = int(GuildUiUtil::ParseRole(member.role));
  }
  entry.presence = isPlaying ? "playing" : isOnline ? "online" : "offline";
  entry.line = isPlaying ? Tr("In a match") : isOnline ? Tr("Online") : Tr("Offline");
  entry.hasSettings = !isOwn && DeedsFor(may, member.role) != MemberDeeds();
  return entry;
}

GuildMemberEntry EntryOf(const GuildJoinRequestData& request) {
  GuildMemberEntry entry = Person(request.userId, request.displayName, request.iconId, request.frameId);
  const QString when = GuildUiUtil::FormatTimeAgo(request.createdAt), note = request.note.simplified();
  entry.requestId = request.requestId;
  if (!when.isEmpty()) entry.line = Tr("Wants to join  ·  {0}", {when});
  if (!note.isEmpty()) entry.note = Tr("\"{0}\"", {note});
  return entry;
}

GuildMemberEntry EntryOf(const GuildBanData& ban, const FriendSummaryData& profile) {
  GuildMemberEntry entry = Person(ban.userId, profile.displayName, profile.iconId, profile.frameId);
  const QString reason = ban.reason.simplified(), left = GuildUiUtil::FormatTimeLeft(ban.expiresAt);
  entry.line = Joined({reason.isEmpty() ? Tr("No reason given") : reason,
                       left.isEmpty() ? Tr("Permanent") : Tr("Ends in {0}", {left})});
  return entry;
}

MemberDeeds DeedsFor(const GuildPermissionsData& may, const QString& role) {
  const GuildMemberRole his = GuildUiUtil::ParseRole(role);
  const bool isBelow = his != GuildMemberRole::Leader;
  return {.promote = his == GuildMemberRole::Member && may.canPromoteMembers,
          .demote = his == GuildMemberRole::Officer && may.canDemoteMembers,
          .kick = isBelow && may.canKickMembers,
          .handOver = isBelow && may.canTransferLeadership,
          .ban = isBelow && may.canBanMembers};
}
