// Who may not come back into the guild.
#pragma once
#include "guild_page.h"

class UIGuildBansPanel : public GuildPage {
  Q_OBJECT
  ROWS(QString, names)

 protected:
  void Read() override;
};
