// What the staff does at the stand-in: announcements, events on maps, gifts, bans. And who belongs to it.
#pragma once
#include <QDateTime>
#include <QJsonObject>
#include <QSet>

#include "http.h"
#include "player_records.h"

class StandInServer;

class StandInStaff {
 public:
  explicit StandInStaff(StandInServer& server) : server(server) {}

  HttpAnswer Handle(int me, const HttpRequest& request);
  void Send(const QJsonObject& gift);  // to one player, or to all
  static bool Knows(const QString& path);

  QSet<int> members;  // their user ids

 private:
  HttpAnswer Do(const QString& route, const QJsonObject& body);
  QJsonValue Announcement() const;
  HttpAnswer Profile(const QString& nickname);

  StandInServer& server;
  QJsonObject announcement;
  QDateTime announcementEnds;
  QJsonObject events;  // by id
};
