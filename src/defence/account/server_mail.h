// Gifts that the game's server sends to its player by mail, each key once. So what it hasn't confirmed is kept,
// and sent again; a program that is closed meanwhile loses none.
#pragma once
#include "mail.h"
#include "task.h"

struct GiftMail {
  Q_GADGET
  FIELD(QString, key)
  FIELD(QString, title)
  FIELD(QString, body)
  FIELD(QList<MailAttachmentDto>, attachments)
  FIELD(int, expiresSeconds)  // 0: never
  FIELD(QString, sender)      // "equipo" or "sabio"
  FIELD(bool, isClaimedAtOnce)
  FIELD(QString, account)  // whose it is; whoever sends it needn't say
  bool operator==(const GiftMail&) const = default;
};

namespace ServerMail {

bool Online();  // else mails lie on the device

// What isn't confirmed outlives a log-out, and waits until its owner is back.
inline const QString PrefsKey = "korvath.mail.unconfirmed";
void Send(GiftMail mail);
void SendAgain();  // all of this account that hasn't been confirmed

struct Delivery {
  bool sent = false, already = false;  // already: it had been delivered before

  bool operator==(const Delivery&) const = default;
};
Task<Delivery> SendAndClaimAsync(GiftMail mail);  // tried once; what can't be claimed waits in the mailbox

}  // namespace ServerMail
