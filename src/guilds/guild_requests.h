// Who wants to join the guild.
#pragma once
#include "guild_page.h"

class GuildRequests : public GuildPage {
  Q_OBJECT
  ROWS(QString, names)

 protected:
  void Read() override;
};
