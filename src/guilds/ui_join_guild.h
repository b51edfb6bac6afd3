// The best guilds, or those of a name, and the way into one.
#pragma once
#include "guild_entry.h"
#include "guild_page.h"

class UIJoinGuild : public GuildPage {
  Q_OBJECT
  SHOWN(QString, wanted)  // how their names begin; empty: the best ones are seen
  SHOWN(QString, title)
  SHOWN(QString, state)  // "list", "loading", "empty" or "failed"
  ROWS(GuildEntry, guilds, id)

 public:
  Q_INVOKABLE void Search(const QString& name);
  Q_INVOKABLE void Join(const QString& guildId);  // or asks to

  void Begin() override { Search(""); }
  double ReadingTime() const override { return 1.5; }
  void Update() override;

 protected:
  void Read() override;

 private:
  Task<> List();
  Task<> Ask(QString guildId);

  QList<GuildSummaryData> found;
  int listing = 0;  // the newest one
  bool isLoading = false, hasFailed = false;
  double readAt = 0;  // s of real time
};
