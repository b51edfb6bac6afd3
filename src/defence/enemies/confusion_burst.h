// Makes the monsters around it attack each other for a while, as soon as it is enabled.
#pragma once
#include "enemy_confusion.h"

class ConfusionBurst : public Component {
 public:
  float radius = 3, seconds = 4;  // m, s

  void OnEnable() override { EnemyConfusion::Burst(object().Position(), radius, seconds); }
};
