#include "guild_rules.h"

#include "guild_ui_util.h"

QString RoleName(GuildMemberRole role) {
  return role == GuildMemberRole::Leader ? "LEADER" : role == GuildMemberRole::Officer ? "OFFICER" : "MEMBER";
}

GuildPermissionsData PermissionsFor(GuildMemberRole role) {
  if (role == GuildMemberRole::Leader)
    return {true, true, true, true, true, true, true, true, true, true, true, true};
  const auto& roles = guildDatabase->roles;
  const auto found = std::ranges::find(roles, role, &GuildRoleConfig::role);
  if (found != roles.end()) {
    return {.canInviteMembers = found->canInviteMembers,
            .canAcceptJoinRequests = found->canAcceptJoinRequests,
            .canRejectJoinRequests = found->canRejectJoinRequests,
            .canKickMembers = found->canKickMembers,
            .canBanMembers = found->canKickMembers,
            .canUnbanMembers = found->canKickMembers,
            .canChangeGuildIcon = found->canChangeGuildIcon,
            .canEditGuildMessage = found->canEditGuildMessage,
            .canChangeJoinPolicy = found->canChangeGuildIcon,
            .canPromoteMembers = found->canPromoteMembers,
            .canDemoteMembers = found->canDemoteMembers,
            .canTransferLeadership = found->canTransferLeadership};
  }
  if (role == GuildMemberRole::Member) return {};
  return {.canInviteMembers = true,
          .canAcceptJoinRequests = true,
          .canRejectJoinRequests = true,
          .canKickMembers = true,
          .canBanMembers = true,
          .canUnbanMembers = true,
          .canEditGuildMessage = true};
}

bool Outranks(const QString& role, const QString& other) {
  return GuildUiUtil::RolePriority(role) < GuildUiUtil::RolePriority(other);
}

int GuildExpForLevel(int currentLevel) {
  const GuildDatabase& data = *guildDatabase;
  QList<int> table = data.guildLevelExpTable;
  if (table.isEmpty()) {
    table = GrowthTable(std::max(data.maxGuildLevel, 1), data.initialGuildExp, data.finalGuildExp,
                        data.guildExpCalculationMethod);
  }
  return std::max(table[std::clamp<qsizetype>(currentLevel - 1, 0, table.size() - 1)], 0);
}

qint64 AddSaturating(qint64 sum, int amount) {
  return std::min(sum, std::numeric_limits<qint64>::max() - amount) + amount;
}

GuildProgress ApplyGuildExp(const GuildProgress& before, int gain) {
  if (gain < 1) return before;
  const int lastLevel = std::max(guildDatabase->maxGuildLevel, 1);
  GuildProgress now = {before.level, AddSaturating(before.exp, gain)};
  while (now.level < lastLevel) {
    const int needed = GuildExpForLevel(now.level);
    if (needed == 0 || now.exp < needed) return now;
    now.exp -= needed;
    ++now.level;
  }
  if (const int bar = GuildExpForLevel(lastLevel); bar > 0) now.exp = std::min<qint64>(now.exp, bar);
  return now;
}
