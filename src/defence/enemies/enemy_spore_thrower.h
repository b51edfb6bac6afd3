// Throws spores from a distance at the enemy's goal. They burst there and deal area damage.
#pragma once
#include "enemy_action.h"

class EnemySporeThrower : public EnemyAction {
 public:
  EnemySporeData data;  // from `EnemyData::spores`

  int Thrown() const { return TimesUsed(); }

 protected:
  float FirstDelay() const override { return data.firstDelay; }
  bool CanUse() const override;
  void Use() override;
};
