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

GuildMemberEntry BasicEntry(int userId, const QString& name, const QString& iconId, const QString& frameId) {
  const GameInstance& data = *GameInstance::Singleton;
  return {.userId = userId,
          .name = name.trimmed().isEmpty() ? "U" + QString::number(userId) : name,
          .icon = PictureOf(data.iconItems, &IconItem::iconId, iconId),
          .frame = PictureOf(data.frameItems, &FrameItem::frameId, frameId)};
}

QString JoinedByDots(QStringList parts) {
  parts.removeAll("");
  return parts.join("  ·  ");
}

}  // namespace

GuildMemberEntry EntryOf(const GuildMemberSummaryData& member, int position,
                         const GuildPermissionsData& permissions) {
  GuildMemberEntry entry = BasicEntry(member.userId, member.displayName, member.iconId, member.frameId);
  const bool isOwn = member.userId == GuildLocalState::MyUserId(), isOnline = member.isOnline || isOwn;
  const bool isPlaying = isOnline && !member.currentRoomId.trimmed().isEmpty();
  entry.position = std::max(position, 0);
  entry.points = GuildUiUtil::FormatNumber(GuildUiUtil::ParsePoints(member.memberPoints));
  if (!member.role.trimmed().isEmpty()) {
    entry.role = GuildUiUtil::RoleLabel(member.role);
    entry.rank = int(GuildUiUtil::ParseRole(member.role));
  }
  entry.presence = isPlaying ? "playing" : isOnline ? "online" : "offline";
  entry.statusText = isPlaying ? Tr("In a match") : isOnline ? Tr("Online") : Tr("Offline");
  entry.hasSettings = !isOwn && ActionsFor(permissions, member.role) != MemberActions();
  return entry;
}

GuildMemberEntry EntryOf(const GuildJoinRequestData& request) {
  GuildMemberEntry entry = BasicEntry(request.userId, request.displayName, request.iconId, request.frameId);
  const QString when = GuildUiUtil::FormatTimeAgo(request.createdAt), note = request.note.simplified();
  entry.requestId = request.requestId;
  if (!when.isEmpty()) entry.statusText = Tr("Wants to join  ·  {0}", {when});
  if (!note.isEmpty()) entry.note = Tr("\"{0}\"", {note});
  return entry;
}

GuildMemberEntry EntryOf(const GuildBanData& ban, const FriendSummaryData& profile) {
  GuildMemberEntry entry = BasicEntry(ban.userId, profile.displayName, profile.iconId, profile.frameId);
  const QString reason = ban.reason.simplified(), left = GuildUiUtil::FormatTimeLeft(ban.expiresAt);
  entry.statusText = JoinedByDots({reason.isEmpty() ? Tr("No reason given") : reason,
                                   left.isEmpty() ? Tr("Permanent") : Tr("Ends in {0}", {left})});
  return entry;
}

MemberActions ActionsFor(const GuildPermissionsData& permissions, const QString& targetRole) {
  const GuildMemberRole memberRole = GuildUiUtil::ParseRole(targetRole);
  const bool isBelow = memberRole != GuildMemberRole::Leader;
  return {.promote = memberRole == GuildMemberRole::Member && permissions.canPromoteMembers,
          .demote = memberRole == GuildMemberRole::Officer && permissions.canDemoteMembers,
          .kick = isBelow && permissions.canKickMembers,
          .handOver = isBelow && permissions.canTransferLeadership,
          .ban = isBelow && permissions.canBanMembers};
}
