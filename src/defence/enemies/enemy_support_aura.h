// Heals and hastens the others around it.
#pragma once
#include "enemy_deed.h"

class EnemySupportAura : public EnemyDeed {
 public:
  EnemyAuraData how;  // by its template

  int Pulses() const { return pulses; }  // that reached somebody, in this life

  void OnEnable() override {
    EnemyDeed::OnEnable();
    pulses = 0;
  }

 protected:
  float FirstDelay() const override { return how.firstDelay; }
  void Begin() override;

 private:
  int pulses = 0;
};
