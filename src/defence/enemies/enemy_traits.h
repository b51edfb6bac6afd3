// What makes a monster an enemy of the base: how it lays siege, and how well it evades towers.
#pragma once
#include "monster_entity.h"

class EnemyTraits : public Component, public SiegeTraits {
 public:
  float dodgeChance = .3f;  // of one that flies, for each shot

  static Ref<EnemyTraits> Of(const MonsterEntity& monster) { return monster.object().Find<EnemyTraits>(); }
  static float DodgeChanceOf(const MonsterEntity& monster) {
    const Ref<EnemyTraits> traits = Of(monster);
    return traits && traits->IsFlying() ? traits->dodgeChance : 0;
  }
};
