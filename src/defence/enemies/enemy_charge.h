// Runs for a moment at several times its speed at a goal that is neither near nor far, and hits what is built
// there the harder.
#pragma once
#include "enemy_deed.h"

class EnemyCharge : public EnemyDeed, public SiegeCharge {
 public:
  EnemyChargeData how;  // by its template

  bool IsCharging() const override { return match().now < chargeEnds; }
  int Charges() const { return Done(); }

  void OnEnable() override;
  void Update() override;

 protected:
  float FirstDelay() const override { return 1; }
  bool MayBegin() const override;
  void Begin() override;
  void CallOff() override;

 private:
  double chargeEnds = 0, nextDust = 0;  // s of the match
};
