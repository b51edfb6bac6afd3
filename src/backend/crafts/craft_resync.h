// Asks the server for all that is owned there, after an answer that nobody could read: it may have done the craft.
#pragma once
#include "per_game.h"
#include "request_result.h"
#include "task.h"

class CraftResync {
 public:
  void Owe();       // as soon as nothing waits to be sent
  Task<> Settle();  // before a craft is planned. If it fails, the next craft tries again

 private:
  void Queue();
  Task<RequestResult> Ask();

  QString debtor;  // the account
  bool isQueued = false;
  Completion<> answered;
};
inline const PerGame<CraftResync> craftResync;
