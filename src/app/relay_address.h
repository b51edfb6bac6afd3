// Where players meet: "host" or "host:port". Who doesn't say it goes where data/backend.json leads. The relay of
// this machine is started when somebody calls it, and players of other machines can call it too.
#pragma once
#include <QCommandLineOption>
#include <memory>

#include "connection.h"

class RelayAddress {
 public:
  static QCommandLineOption Option();  // --relay, else KORVATHS_RELAY in the environment

  explicit RelayAddress(const QString& text = "localhost");  // throws for what is no address

  std::unique_ptr<Connection> Call() const;

 private:
  void StartHere() const;

  QString host;
  std::uint16_t port;
};
