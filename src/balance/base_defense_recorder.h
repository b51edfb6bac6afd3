// Records what happens to a base: its core's health, yolk and scrap, and the damage of its towers.
#pragma once
#include "balance_ledger.h"
#include "day_night_state.h"
#include "run_record.h"

class BaseDefenseRecorder {
 public:
  bool TryRecordProgress(RunRecord& record);  // call before and after each frame; false while the run has no base
  bool IsOver() const { return IsWon() || phase == CyclePhase::Defeat; }
  bool IsWon() const { return phase == CyclePhase::Victory; }

 private:
  void CountResources(NightRecord& night);
  void CountTowers(RunRecord& record) const;
  void RecordCoreHealth(RunRecord& record);

  Ref<BalanceLedger> ledger;
  CyclePhase phase = CyclePhase::NotStarted;
  int yolk = 0, scrap = 0;
  float health = 0;                          // health of the core
  double lastAlarm = 0, lastCoreHit = -1e9;  // s of gameplay time: the core's last alarm; its last damage
};
