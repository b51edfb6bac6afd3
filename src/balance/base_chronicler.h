// What becomes of a base, night by night: its core, its purse, and what its towers do.
#pragma once
#include "balance_ledger.h"
#include "day_night_state.h"
#include "run_record.h"

class BaseChronicler {
 public:
  bool Watch(RunRecord& record);  // false: there is none
  bool IsOver() const { return IsWon() || phase == CyclePhase::Defeat; }
  bool IsWon() const { return phase == CyclePhase::Victory; }

 private:
  void CountPurse(NightRecord& night);
  void CountTowers(RunRecord& record) const;
  void WatchCore(RunRecord& record);

  Ref<BalanceLedger> ledger;
  CyclePhase phase = CyclePhase::NotStarted;
  int yolk = 0, scrap = 0;
  float health = 0;                 // of the core
  double alarm = 0, struck = -1e9;  // s of the match: when it last called for help, and when it was last hurt
};
