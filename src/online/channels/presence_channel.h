// Makes the player seen by others for as long as he is signed in, and brings what the server tells everybody who
// is there: invitations, announcements, map events, new mails.
#pragma once
#include "channel.h"
#include "i_backend_service.h"

class PresenceChannel : public Channel {
 public:
  explicit PresenceChannel(IBackendService& backend) : Channel("presence_room"), backend(backend) {}

  void SetPlace(const QString& roomId, const QString& roomType);  // where he plays; told anew after each join
  void ClearPlace();

 protected:
  QJsonObject Greeting() const override;
  void OnJoined() override;
  void OnHeard(const QString& type, const QJsonValue& data) override;
  void OnBeat() override;
  void OnLeft() override;
  void Forget() override { place = {}; }

 private:
  IBackendService& backend;  // tells it
  QJsonObject place;         // empty: none
};
