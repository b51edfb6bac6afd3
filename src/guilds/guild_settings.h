// What the guild is like, and the ways out of it.
#pragma once
#include "guild_page.h"

class GuildSettings : public GuildPage {
  Q_OBJECT

 protected:
  void Read() override;
};
