// The best guilds, or those of a name, and the way into one.
#pragma once
#include "guild_page.h"

class UIJoinGuild : public GuildPage {
  Q_OBJECT

 protected:
  void Read() override;
};
