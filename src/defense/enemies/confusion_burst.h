// What is left of its spell when a monster falls: all around it turn on each other.
#pragma once
#include "enemy_confusion.h"

class ConfusionBurst : public Component {
 public:
  float radius = 3, seconds = 4;  // m, s

  void OnEnable() override { object().Find<MonsterEntity>()->OnMonsterDeath.Add<&ConfusionBurst::Burst>(*this); }

 private:
  void Burst() { EnemyConfusion::Burst(object().Position(), radius, seconds); }
};
