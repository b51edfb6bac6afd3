#include "ui_guild_quests_panel.h"

#include "guild_local_state.h"

void UIGuildQuestsPanel::Read() {
  QStringList all;
  for (const auto& quest : GuildLocalState::GetQuests()) all << quest.title;
  names = all;
}
