// The way to the stand-in server over the net: requests and channels come in at one port.
#pragma once
#include <QTcpServer>
#include <QWebSocketServer>

#include "stand_in_server.h"

class NetDoor : public QTcpServer {
 public:
  explicit NetDoor(StandInServer& server);

 protected:
  void incomingConnection(qintptr handle) override;

 private:
  void Hear(QTcpSocket& line);
  bool HearRequest(QTcpSocket& line);  // false: it isn't all there yet

  StandInServer& server;
  QWebSocketServer channels{"stand-in", QWebSocketServer::NonSecureMode};
};
