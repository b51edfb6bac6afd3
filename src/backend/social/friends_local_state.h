// The player's friends, requests and blocked players as he sees them: what he does shows at once, and goes to the
// server in its turn. A refused deed drops out again, and `RolledBack` tells it.
//   return FriendsLocalState::Submit(FriendsOp::Accept, user, {}, [=] { return Post("friends/accept", user); });
#pragma once
#include <functional>
#include <optional>

#include "memory_change.h"
#include "per_game.h"
#include "player_records.h"
#include "request_result.h"

namespace friends {
Q_NAMESPACE
enum class FriendsOp { SendRequest, Accept, Reject, Remove, Block, Unblock };
Q_ENUM_NS(FriendsOp)
}  // namespace friends
using friends::FriendsOp;

class FriendsLocalState {
 public:
  static inline const PerGame<MemoryChange> Changed;
  static inline const PerGame<Event<FriendsOp, int, RequestResult>> RolledBack, Confirmed;  // with the other's id

  static bool IsFriend(int userId);
  static bool IsIncoming(int userId);  // has asked the player
  static bool IsOutgoing(int userId);  // was asked by him
  static bool IsBlocked(int userId);
  static bool IsBusy(int userId);  // the server hasn't answered yet
  static bool HasPending();
  static int FriendCount();
  static int IncomingCount();
  static int OutgoingCount();
  static int BlockedCount();
  static int OnlineCount();
  static bool HasFriendsListing();
  static bool HasPendingListing();
  static bool HasBlockedListing();

  static QList<FriendSummaryData> GetFriends();        // those who are free come first, then others online
  static QList<FriendSummaryData> GetBlocked();        // by name
  static QList<FriendSummaryData> GetListedFriends();  // only those whom the server knows of
  static QList<int> GetIncoming();
  static QList<int> GetOutgoing();
  static std::optional<FriendSummaryData> GetProfile(int userId);  // of anybody who was ever told of
  static bool HasProfile(int userId) { return GetProfile(userId).has_value(); }

  // "blocked", "friends", "already_sent", "no_request", "not_friends", "already_blocked", "not_blocked",
  // "invalid_target". To remove somebody also withdraws what he was asked.
  static RequestResult Submit(FriendsOp op, int userId, const std::optional<FriendSummaryData>& profile,
                              const std::function<Task<RequestResult>()>& send);

  // Whole lists of the server. The ticket is taken before it is asked; one that comes unasked is as old as the
  // way.
  static qint64 BeginListing();
  static qint64 TicketBefore(float seconds);
  static void ApplyFriendsListing(const QList<FriendSummaryData>& list, qint64 ticket);
  static void ApplyPendingListing(const QList<int>& incoming, const QList<int>& outgoing, qint64 ticket);
  static void ApplyBlockedListing(const QList<FriendSummaryData>& list, qint64 ticket);

  static void RememberProfiles(const QList<FriendSummaryData>& list);
  // Of a friend. `lastSeen` 0: not told. False: nothing is new.
  static bool UpdatePresence(int userId, bool isOnline, const QString& roomId, const QString& roomType,
                             qint64 lastSeen);

  static void EnsureOwner(const QString& accountKey);  // forgets all if it is another one
  static void Reset();
};
