// Who is in the guild.
#pragma once
#include "guild_page.h"

class GuildMembers : public GuildPage {
  Q_OBJECT
  ROWS(QString, names)

 protected:
  void Read() override;
};
