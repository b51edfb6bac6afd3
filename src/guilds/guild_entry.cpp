#include "guild_entry.h"

#include "guild_ui_util.h"
#include "language_manager.h"
#include "popup_text.h"

using namespace GuildUiUtil;

QString EmblemOf(const QString& iconId) {
  const PictureName picture = ResolveGuildIcon(iconId);
  return picture ? picture.name : "icon/guild";
}

GuildEntry EntryOf(const GuildSummaryData& guild, int rank, const QString& leader, JoinRequestState requestState) {
  const QString policy = NormalizeJoinPolicy(guild.joinPolicy);
  const int maxMembers = guild.maxMembers > 0 ? guild.maxMembers : MaxMembers();
  const bool isFull = guild.membersCount >= maxMembers;
  return {.id = guild.guildId,
          .name = guild.name,
          .emblem = EmblemOf(guild.iconId),
          .rank = rank,
          .subtitle = leader.isEmpty() ? QString() : Tr("Leader: {0}", {leader}),
          .level = std::max(guild.level, 1),
          .members = FillPattern("{0}/{1}", {std::max(guild.membersCount, 0), maxMembers}),
          .points = FormatNumber(ParsePoints(guild.totalPoints)),
          .policy = policy,
          .policyName = JoinPolicyLabel(policy),
          .buttonText = requestState == JoinRequestState::Pending       ? Tr("Sent")
                        : policy == "CLOSED"                            ? JoinPolicyLabel(policy)
                        : isFull                                        ? Tr("Full")
                        : policy == "OPEN"                              ? Tr("Join (guild)")
                        : requestState == JoinRequestState::CanAskAgain ? Tr("Ask again")
                                                                        : Tr("Request"),
          .isOpen = requestState != JoinRequestState::Pending && !isFull && policy != "CLOSED"};
}

GuildEntry EntryOf(const GuildInviteData& invitation) {
  const QString inviterName = invitation.inviterName.trimmed(), ago = FormatTimeAgo(invitation.createdAt);
  const QString inviter = !inviterName.isEmpty()          ? inviterName
                          : invitation.inviterUserId >= 1 ? "U" + QString::number(invitation.inviterUserId)
                                                          : "-";
  return {.id = invitation.inviteId,
          .name = invitation.guildName,
          .emblem = EmblemOf(invitation.guildIconId),
          .subtitle = Tr("Invited by {0}", {inviter}) + (ago.isEmpty() ? "" : "  ·  " + ago),
          .isOpen = true};
}

QList<GuildIconEntry> AvailableEmblems() {
  QList<GuildIconEntry> free;
  for (const GuildIconData& emblem : guildDatabase->guildIcons) {
    const QString id = emblem.iconId.trimmed(),
                  name = PopupText::Translate(emblem.iconNameTranslated, emblem.iconName);
    if (emblem.isUnlocked && !id.isEmpty())
      free << GuildIconEntry{id, name.trimmed().isEmpty() ? id : name, emblem.icon.name};
  }
  return free;
}

GuildIconEntry FindAvailableEmblem(const QString& id) {
  for (const GuildIconEntry& one : AvailableEmblems())
    if (one.id.compare(id, Qt::CaseInsensitive) == 0) return one;
  return {id, "", EmblemOf(id)};
}
