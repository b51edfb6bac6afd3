// When an elite or boss dies, the player sometimes gets a consumable at once, in every kind of run. Persists
// across scenes.
#pragma once
#include "component.h"

class MonsterEntity;

class ConsumableDrops : public Component {
 public:
  static constexpr float Chance = .005f;

  static bool IsEliteOrBoss(const MonsterEntity& monster);

  void Awake() override;

 private:
  void OnMonsterDied(const Ref<MonsterEntity>& monster);
};
