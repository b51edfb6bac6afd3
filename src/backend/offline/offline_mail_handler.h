// The mailbox of an account that lies on this device: mails that the game sends to its player.
#pragma once
#include "mail.h"
#include "request_result.h"

class OfflineMailHandler {
 public:
  static QList<MailInboxItemDto> ListInbox();  // the newest first, without what has expired
  static int UnreadCount();

  static RequestResult MarkRead(qint64 inboxId);  // "mail_not_found"

  // "bad_mail", "mail_not_found", "mail_already_claimed", "mail_expired", "no_attachments"
  static RequestResult Claim(const MailInboxItemDto& requested);

  static RequestResult Delete(qint64 inboxId);  // "not_claimed": there is something in it yet

  // It never expires with 0 seconds.
  static RequestResult Deliver(const QString& title, const QString& body, int expiresSeconds,
                               const QList<MailAttachmentDto>& attachments, const QString& senderName,
                               const QString& senderRole);
};
