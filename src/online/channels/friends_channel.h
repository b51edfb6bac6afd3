// What the server tells of the friends while somebody looks at them: who is there, and who has asked whom.
#pragma once
#include <functional>
#include <optional>

#include "channel.h"
#include "player_records.h"

QList<int> IdsIn(const QJsonValue& list);  // of players

class FriendsChannel : public Channel {
 public:
  explicit FriendsChannel(const std::function<void()>& onNews) : Channel("friends_room"), onNews(onNews) {}

  // Several screens can show friends at the same time.
  void AddViewer();
  void RemoveViewer();

  void ShowPresence() const;  // of those who are friends by now
  bool Agrees() const;        // do the lists here say what the server said last?

 protected:
  void OnJoined() override { Forget(); }
  void OnHeard(const QString& type, const QJsonValue& data) override;
  void Forget() override;

 private:
  void HearPending(const QJsonObject& data);

  const std::function<void()> onNews;
  int viewers = 0;
  std::optional<QList<FriendSummaryData>> friends;  // as it said last; none: nothing yet
  std::optional<PendingFriends> pending;
};
