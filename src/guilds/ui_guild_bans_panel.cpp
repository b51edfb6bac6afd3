#include "ui_guild_bans_panel.h"

#include "guild_local_state.h"

void UIGuildBansPanel::Read() {
  QStringList all;
  for (const auto& ban : GuildLocalState::GetBans()) all << ban.reason;
  names = all;
}
