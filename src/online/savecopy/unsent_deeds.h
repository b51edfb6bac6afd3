// What the player has done on this device alone, and the server hasn't heard of yet: chests, loot, levels for
// pieces. It is noted in the frame in which it happens. So it isn't lost with a program that is killed, or closed
// while the server is away: at his next login here it counts, unless another device has sent its copy since.
#pragma once
#include "record.h"

struct UnsentDeeds {
  using Amounts = QMap<QString, int>;
  Q_GADGET
  FIELD(int, userId)
  FIELD(QStringList, copies)  // by their marks: the server has one of these, and got the last one last
  FIELD(QString, save)        // none: it is as it was
  FIELD(Amounts, wallet)      // by how much it has moved
  FIELD(Amounts, sent)        // so much of that went along with the last copy
  FIELD(Amounts, heroes)      // their levels
  FIELD(Amounts, scrap)       // paid already, by item; the server may not have taken it
  bool operator==(const UnsentDeeds&) const = default;

  static inline const QString PrefsKey = "korvath.sync.unsent";  // for all who play here; it outlives the account

  static QString MarkOf(const QString& copy);

  bool IsAny() const;
  void Keep() const;                                         // in place of what was kept of him before
  static void TakeUp(int userId, const QString& copyThere);  // after a login; it is news again
};
