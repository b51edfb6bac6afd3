// Who may not come back into the guild.
#pragma once
#include <QSet>

#include "guild_list_page.h"
#include "guild_member_entry.h"

class UIGuildBansPanel : public GuildListPage {
  Q_OBJECT
  SHOWN(bool, canUnban)
  ROWS(GuildMemberEntry, bans, userId)

 public:
  Q_INVOKABLE void Unban(int userId);

 protected:
  GuildListing Listing() const override;
  Task<> Ask() override;
  void ReadList() override;

 private:
  void AskForNames();

  QSet<int> asked;  // whose names may be on their way
};
