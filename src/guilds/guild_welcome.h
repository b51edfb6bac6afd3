// For who is in no guild: the ways into one, and who has invited him.
#pragma once
#include "guild_page.h"

class GuildWelcome : public GuildPage {
  Q_OBJECT

 protected:
  void Read() override;
};
