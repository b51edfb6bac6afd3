#include "guild_tabs.h"

#include "guild_data.h"
#include "guild_members.h"
#include "guild_requests.h"
#include "guild_settings.h"
#include "language_manager.h"
#include "ui_guild_bans_panel.h"
#include "ui_guild_quests_panel.h"

namespace {

template <class T> void Show(GuildPageSwitcher& pages, GameObject& object) { pages.ShowPage<T>(object); }

}  // namespace

QList<GuildTab> AllGuildTabs(const GuildSnapshotData& guild) {
  const GuildPermissionsData& permissions = guild.myPermissions;
  return {
      {"friends", Tr("Members"), Show<GuildMembers>},
      {"quests", Tr("Quests"), Show<UIGuildQuestsPanel>, guildDatabase->enableGuildQuests},
      {"mail", Tr("Requests"), Show<GuildRequests>,
       permissions.canAcceptJoinRequests || permissions.canRejectJoinRequests,
       std::max(guild.pendingJoinRequestsCount, 0)},
      {"lock", Tr("Bans"), Show<UIGuildBansPanel>, permissions.canBanMembers || permissions.canUnbanMembers},
      {"settings", Tr("Settings"), Show<GuildSettings>},
  };
}
