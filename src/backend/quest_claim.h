// Claims a quest that is done, and can take the claim back.
#pragma once
#include "granting.h"
#include "local_grant.h"
#include "quest_data.h"
#include "request_result.h"

class QuestClaimLocal {
 public:
  static RequestResult Validate(int questId);  // "2": unknown; "0": claimed before; "1": not done yet
  RequestResult TryApply(int questId, ItemSource items);
  void Undo(bool keepCompletion) const;  // else it can be claimed again

 private:
  Asset<QuestItem> quest;
  int progressBefore = 0;
  LocalCurrencyGrant currencies;
  LocalExpGrant experience;
  LocalGrant things;
};
