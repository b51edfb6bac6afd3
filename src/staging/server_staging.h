// A server within the program, for scripts: the player is signed in there, and has neighbours.
#pragma once
#include "stand_in_server.h"

StandInServer& StagedServer();
StandInServer::Account& Settle(const QString& name);
StandInServer::Account& Neighbour();     // a new one
StandInServer::Account& StagedPlayer();  // the player's own
void SignInThere();

// Somebody who is online for as long as the script runs.
class Visitor {
 public:
  explicit Visitor(const StandInServer::Account& account);
  void Say(const QString& type, const QJsonObject& data);

 private:
  void Send(const QJsonObject& message);

  const std::shared_ptr<ChannelLine::Notes> notes = std::make_shared<ChannelLine::Notes>();
  const std::unique_ptr<ChannelLine::End> end;
};
std::vector<std::unique_ptr<Visitor>>& Visitors();
Visitor& Arrive(const StandInServer::Account& account);
