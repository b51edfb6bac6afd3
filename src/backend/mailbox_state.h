// The player's mails as he sees them. What he does with one shows at once. Until the server has confirmed it, no
// listing makes a mail unread again or brings back one that he has thrown away; if the server refuses, it's as
// before.
#pragma once
#include <QDateTime>
#include <optional>

#include "events.h"
#include "mail.h"
#include "per_game.h"

class MailboxState {
 public:
  // A mail goes from each to the next, and never back by itself. Other texts count as unread.
  static inline const QString Unread = "UNREAD", Read = "READ", Claimed = "CLAIMED", Deleted = "DELETED";

  static inline const PerGame<Event<int>> OnUnreadChanged;  // with their number
  static inline const PerGame<Event<>> OnChanged;           // an open list has to show the mails anew

  static QList<MailInboxItemDto> Items();
  static std::optional<MailInboxItemDto> Find(qint64 inboxId);
  static int UnreadCount();
  static bool HasListing();
  static double SecondsSinceListing();  // endless without one

  // A listing may be older than what was confirmed while it was under way, or of another account. So whoever asks
  // a server takes a ticket before. Gives what is shown.
  static qint64 BeginListing();
  static QList<MailInboxItemDto> ApplyListing(const QList<MailInboxItemDto>& fromBackend,
                                              std::optional<qint64> ticket = {});
  static int CountUnread(const QList<MailInboxItemDto>& fromBackend);  // as if it were applied
  static void AddMissing(const MailInboxItemDto& item);                // at the end, if it isn't there
  static void Prepend(const MailInboxItemDto& item);                   // it has just come
  static void Clear();                                                 // for another account

  // What the player does. `pending`: the server has to confirm it.
  static QString Advance(qint64 inboxId, const QString& status, bool pending);  // gives the status before
  static void Confirm(qint64 inboxId, const QString& status);
  static void Revert(qint64 inboxId, const QString& before);
  static bool Remove(qint64 inboxId, bool pending);  // false: it isn't there
  static void ConfirmRemove(qint64 inboxId);
  static void RestoreRemoved(qint64 inboxId);  // to its old place

  static bool HasAttachments(const MailInboxItemDto& item);
  static bool IsClaimed(const MailInboxItemDto& item);
  static bool IsClaimable(const MailInboxItemDto& item);
  static bool CanDelete(const MailInboxItemDto& item);  // there is nothing left to claim
  static bool IsExpired(const MailInboxItemDto& item, const QDateTime& nowUtc);
};
