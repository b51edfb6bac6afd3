// In every kind of run the strong ones leave something to use up, once in a while. Outlives all scenes.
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
