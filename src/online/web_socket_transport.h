// Channels over the network.
#pragma once
#include "channel.h"

class WebSocketTransport : public ChannelTransport {
 public:
  explicit WebSocketTransport(const QString& server);  // the same address as for requests
  bool IsInUse() const override;
  bool IsAppSuspended() const override;
  std::unique_ptr<Socket> Connect(const QString& channel, const QByteArray& token,
                                  const std::shared_ptr<Events>& events) override;

 private:
  const QString server;
};
