// The guilds at the stand-in. Who may do what is decided by the rules that foresee it in the game, on what the
// server knows.
#pragma once
#include <QJsonObject>
#include <map>

#include "guild_model.h"
#include "http.h"

class StandInServer;

class StandInGuilds {
 public:
  explicit StandInGuilds(StandInServer& server) : server(server) {}

  HttpAnswer Handle(int me, const HttpRequest& request);
  void Report(int userId, const QJsonObject& run);  // moves the quests of his guild
  GuildModel ViewOf(int userId);                    // all that the server knows, as this player may see it
  QStringList Ids() const;
  GuildModel* GuildOf(int userId);  // as it is kept; none: null

 private:
  GuildSummaryData Summary(const GuildModel& guild) const;
  HttpAnswer List(int me, const QString& route, const QString& query);
  QString Found(int me, const QJsonObject& body, QJsonObject& data);
  QString Change(int me, const QString& route, const QJsonObject& body, QJsonObject& data);
  QString Ask(int me, const QString& guildId, const QString& note, QJsonObject& data);
  QString Enter(int me, GuildModel& guild);
  QString Invite(int me, int other);
  void Remove(int userId);
  void Keep(GuildModel view);

  StandInServer& server;
  std::map<QString, GuildModel> guilds;  // by id; without what belongs to one player
  std::map<int, QList<GuildInviteData>> invites;
  int last = 0;  // number of a guild, request or invitation
};
