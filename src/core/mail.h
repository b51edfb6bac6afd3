// Mails as the inbox and the server have them.
#pragma once
#include "record.h"

struct MailAttachmentDto {
  Q_GADGET
  FIELD(QString, type)  // Currency, Icon, Frame, Character or InventoryItem
  FIELD(QString, id)
  FIELD(int, amount)
  bool operator==(const MailAttachmentDto&) const = default;
};

struct MailMessageDto {
  Q_GADGET
  FIELD(qint64, id)
  FIELD(QString, title)
  FIELD(QString, body)
  FIELD(QList<MailAttachmentDto>, attachments)
  FIELD(QString, expiresAt)  // empty: never
  FIELD(QString, senderName)
  FIELD(QString, senderRole)
  bool operator==(const MailMessageDto&) const = default;
};

struct MailSenderDto {
  Q_GADGET
  FIELD(qint64, userId)
  FIELD(QString, nickname)
  FIELD(QString, role)
  bool operator==(const MailSenderDto&) const = default;
};

struct MailInboxItemDto {
  Q_GADGET
  FIELD(qint64, inboxId)
  FIELD(QString, status)  // UNREAD, READ, CLAIMED or DELETED
  FIELD(QString, receivedAt)
  FIELD(QString, readAt)
  FIELD(QString, claimedAt)
  FIELD(MailMessageDto, message)
  FIELD(MailSenderDto, sender)
  bool operator==(const MailInboxItemDto&) const = default;
};
