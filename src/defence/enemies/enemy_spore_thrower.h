// Throws spores from afar at where its goal stands. They burst there, and hurt all around.
#pragma once
#include "enemy_deed.h"

class EnemySporeThrower : public EnemyDeed {
 public:
  EnemySporeData how;  // by its template

  int Thrown() const { return Done(); }

 protected:
  float FirstDelay() const override { return how.firstDelay; }
  bool MayBegin() const override;
  void Begin() override;
};
