#include "channel_sockets.h"

#include <QTimer>
#include <QWebSocket>

namespace {

void Admit(QWebSocket* socket, StandInChannels& channels) {
  constexpr int interval = 20;  // ms
  const QByteArray token = socket->request().rawHeader("Authorization").mid(QByteArray("Bearer ").size());
  const auto notes = std::make_shared<ChannelTransport::Events>();
  const std::shared_ptr<ChannelTransport::Socket> end =
      channels.Open(socket->requestUrl().path().section('/', -1), token, notes);
  QObject::connect(socket, &QWebSocket::textMessageReceived, socket,
                   [=](const QString& text) { end->Send(text); });
  QObject::connect(socket, &QWebSocket::disconnected, socket, &QObject::deleteLater);
  const auto post = new QTimer(socket);
  QObject::connect(post, &QTimer::timeout, socket, [=] {
    for (const QString& text : std::exchange(notes->texts, {})) socket->sendTextMessage(text);
    if (notes->isLost) socket->close();
  });
  post->start(interval);
}

}  // namespace

void AcceptChannelConnections(StandInChannels& channels, QWebSocketServer& server) {
  QObject::connect(&server, &QWebSocketServer::newConnection, &server, [&] {
    while (QWebSocket* const socket = server.nextPendingConnection()) Admit(socket, channels);
  });
}
