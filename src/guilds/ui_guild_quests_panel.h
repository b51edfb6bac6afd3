// What all members do together.
#pragma once
#include "guild_page.h"

class UIGuildQuestsPanel : public GuildPage {
  Q_OBJECT
  ROWS(QString, names)

 protected:
  void Read() override;
};
