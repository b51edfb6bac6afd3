// Calls a few others to its side, and only so many in its life.
#pragma once
#include "enemy_deed.h"

class EnemySummoner : public EnemyDeed {
 public:
  EnemySummonData how;  // by its template

  int Summoned() const { return summoned; }  // in this life

  void OnEnable() override {
    EnemyDeed::OnEnable();
    summoned = 0;
  }

 protected:
  float FirstDelay() const override { return how.firstDelay; }
  bool MayBegin() const override { return summoned < how.maxSummons; }
  void Begin() override;

 private:
  int summoned = 0;
};
