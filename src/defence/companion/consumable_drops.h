// Sometimes gives the player a consumable when a boss dies, or a monster with "Mini" or "Elite" in its name.
// Persists across scenes.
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
