// Founds a guild.
#pragma once
#include "guild_page.h"

class UICreateGuild : public GuildPage {
  Q_OBJECT

 protected:
  void Read() override;
};
