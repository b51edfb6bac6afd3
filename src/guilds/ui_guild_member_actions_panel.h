// The sheet about one member of the guild, with what the player may do to him. What can't be taken back needs a
// second press, soon after the first.
#pragma once
#include "guild_deed.h"
#include "guild_member_entry.h"
#include "guild_page.h"

class UIGuildMemberActionsPanel : public GuildPage {
  Q_OBJECT
  SHOWN(bool, isOpen)
  SHOWN(GuildMemberEntry, member)
  SHOWN(MemberDeeds, deeds)
  SHOWN(QString, sure)    // the deed that the next press does
  SHOWN(QString, reason)  // of a ban, and its hours: what is written there stays for the next one
  SHOWN(QString, hours)
  SHOWN(QString, banText)  // what the button does with these hours; none: it does nothing

 public:
  void Open(int userId);

  Q_INVOKABLE void SetRole(bool officer);
  Q_INVOKABLE void Kick();
  Q_INVOKABLE void HandOver();
  Q_INVOKABLE void WriteReason(const QString& text);
  Q_INVOKABLE void WriteHours(const QString& text);
  Q_INVOKABLE void Ban();
  Q_INVOKABLE void CloseSheet() {
    Do([&] { CloseInside(); });
  }

  bool CloseInside() override;
  void Update() override;

 protected:
  void Read() override;

 private:
  bool IsSure(const QString& deed);
  void Tell(const GuildDeed& deed, const QString& failure);
  Task<> Send(GuildDeed deed, QString failure);

  int userId = 0;
  double sureUntil = 0;  // s of real time
};
