#include "guild_entry.h"

#include "guild_ui_util.h"
#include "language_manager.h"
#include "popup_text.h"

using namespace GuildUiUtil;

QString EmblemOf(const QString& iconId) {
  const PictureName picture = ResolveGuildIcon(iconId);
  return picture ? picture.name : "icon/guild";
}

GuildEntry EntryOf(const GuildSummaryData& guild, int place, const QString& leader, Asked asked) {
  const QString policy = NormalizeJoinPolicy(guild.joinPolicy);
  const int most = guild.maxMembers > 0 ? guild.maxMembers : MaxMembers();
  const bool isFull = guild.membersCount >= most;
  return {.id = guild.guildId,
          .name = guild.name,
          .emblem = EmblemOf(guild.iconId),
          .place = place,
          .line = leader.isEmpty() ? QString() : Tr("Leader: {0}", {leader}),
          .level = std::max(guild.level, 1),
          .members = Fill("{0}/{1}", {std::max(guild.membersCount, 0), most}),
          .points = FormatNumber(ParsePoints(guild.totalPoints)),
          .policy = policy,
          .policyName = JoinPolicyLabel(policy),
          .deed = asked == Asked::Now       ? Tr("Sent")
                  : policy == "CLOSED"      ? JoinPolicyLabel(policy)
                  : isFull                  ? Tr("Full")
                  : policy == "OPEN"        ? Tr("Join (guild)")
                  : asked == Asked::Earlier ? Tr("Ask again")
                                            : Tr("Request"),
          .isOpen = asked != Asked::Now && !isFull && policy != "CLOSED"};
}

GuildEntry EntryOf(const GuildInviteData& invitation) {
  const QString known = invitation.inviterName.trimmed(), ago = FormatTimeAgo(invitation.createdAt);
  const QString who = !known.isEmpty()                ? known
                      : invitation.inviterUserId >= 1 ? "U" + QString::number(invitation.inviterUserId)
                                                      : "-";
  return {.id = invitation.inviteId,
          .name = invitation.guildName,
          .emblem = EmblemOf(invitation.guildIconId),
          .line = Tr("Invited by {0}", {who}) + (ago.isEmpty() ? "" : "  ·  " + ago),
          .isOpen = true};
}

QList<GuildIconEntry> FreeEmblems() {
  QList<GuildIconEntry> free;
  for (const GuildIconData& emblem : guildDatabase->guildIcons) {
    const QString id = emblem.iconId.trimmed(),
                  name = PopupText::Translate(emblem.iconNameTranslated, emblem.iconName);
    if (emblem.isUnlocked && !id.isEmpty())
      free << GuildIconEntry{id, name.trimmed().isEmpty() ? id : name, emblem.icon.name};
  }
  return free;
}

GuildIconEntry FreeEmblem(const QString& id) {
  for (const GuildIconEntry& one : FreeEmblems())
    if (one.id.compare(id, Qt::CaseInsensitive) == 0) return one;
  return {id, "", EmblemOf(id)};
}
