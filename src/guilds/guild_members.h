// Who is in the guild: those who have done the most come first.
#pragma once
#include "guild_member_entry.h"
#include "guild_page.h"
#include "ui_guild_member_actions_panel.h"

// In their order.
QList<GuildMemberEntry> EntriesOf(const GuildSnapshotData& guild);

class GuildMembers : public GuildPage {
  Q_OBJECT
  ROWS(GuildMemberEntry, members, userId)
  SHOWN(bool, manages)             // something can be done with one of them
  SHOWN(QObject*, sheet, nullptr)  // about one of them, once somebody has opened it

 public:
  Q_INVOKABLE void OpenSettings(int userId);

  double ReadingTime() const override;
  bool CloseInside() override;

 protected:
  void Read() override;
};
