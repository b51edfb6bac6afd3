// What the player has done on this device alone, and the server hasn't heard of yet: chests, loot, levels for
// pieces. It is noted in the frame in which it happens. So it isn't lost with a program that is killed, or closed
// while the server is away: at his next login here it counts, unless another device has sent its copy since.
#pragma once
#include "record.h"

// A copy that the server may have.
struct SentCopy {
  using Amounts = QMap<QString, int>;
  Q_GADGET
  FIELD(QString, mark)
  FIELD(Amounts, wallet)  // so much of what is noted went along with it
  FIELD(Amounts, heroes)
  bool operator==(const SentCopy&) const = default;
};

struct UnsentDeeds {
  using Amounts = SentCopy::Amounts;
  Q_GADGET
  FIELD(int, userId)
  FIELD(QList<SentCopy>, copies)  // it has one of these
  FIELD(QString, save)            // none: it is as it was
  FIELD(Amounts, wallet)          // by how much it has moved
  FIELD(Amounts, heroes)          // how many levels they have gained
  FIELD(Amounts, scrap)           // paid already, by item; the server may not have taken it
  bool operator==(const UnsentDeeds&) const = default;

  static inline const QString PrefsKey = "korvath.sync.unsent";  // for all who play here; it outlives the account

  static QString MarkOf(const QString& copy);

  bool IsAny() const;
  void Keep() const;                                         // in place of what was kept of him before
  static void TakeUp(int userId, const QString& copyThere);  // after a login; it is news again
};
