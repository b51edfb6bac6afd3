// The way to the stand-in server over the net: requests and channels come in at one port. So do a script's wishes
// for how it should behave.
#pragma once
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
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
  void Answer(const QPointer<QTcpSocket>& line, const HttpAnswer& answer);

  HttpAnswer Behave(const QString& wish, const QJsonObject& how);
  void Stall(int seconds);
  void Cut(int seconds);

  StandInServer& server;
  QWebSocketServer channels{"stand-in", QWebSocketServer::NonSecureMode};
  bool isStalled = false;
  std::ptrdiff_t stalledAt = 0;             // among all that the server has heard
  std::vector<std::function<void()>> late;  // what it says when it goes on
};
