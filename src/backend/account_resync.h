// Asks the server for all that is owned there, after an answer that nobody could read: it may have done what it
// was asked for.
#pragma once
#include "per_game.h"
#include "request_result.h"
#include "task.h"

class AccountResync {
 public:
  void Owe();  // as soon as nothing waits to be sent
  bool IsOwed() const;
  Task<> Settle();  // before a craft is planned. If it fails, the next one tries again

  // How a reload is refused when somebody has come meanwhile: what he has changed here the server doesn't know
  // yet.
  static inline const QString OthersWait = "others wait";

 private:
  void Queue();
  Task<RequestResult> Ask();

  QString debtor;  // the account
  bool isQueued = false, isOutdated = false;
  Completion<> answered;
};
inline const PerGame<AccountResync> accountResync;
