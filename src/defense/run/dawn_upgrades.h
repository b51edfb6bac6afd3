// What the cards of the dawns have added to this run.
#pragma once
#include "component.h"
#include "dawn_upgrade_rules.h"
#include "per_game.h"

class DawnUpgrades : public Component {
 public:
  static inline const PerGame<Ref<DawnUpgrades>> Active;

  RunBonuses Bonuses;

  static float Multiplier(DawnEffect effect) { return *Active ? (*Active)->Bonuses.Multiplier(effect) : 1; }

  void OnEnable() override { *Active = this; }
};
