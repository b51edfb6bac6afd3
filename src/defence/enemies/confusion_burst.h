// When it appears, all monsters around it turn on each other for a while.
#pragma once
#include "enemy_confusion.h"

class ConfusionBurst : public Component {
 public:
  float radius = 3, seconds = 4;  // m, s

  void OnEnable() override { EnemyConfusion::Burst(object().Position(), radius, seconds); }
};
