// A summoned ally. Monsters hunt it like a hero if `AttractsMonsters()`.
#pragma once
#include "hit_target.h"

class CharacterEntity;

class ISummonTarget : public HitTarget {
 public:
  virtual int TeamId() const = 0;
  virtual bool IsAlive() const = 0;
  virtual bool AttractsMonsters() const { return true; }
  virtual bool CanBeDamaged() const { return true; }
  virtual Ref<CharacterEntity> Owner() const { return {}; }

  bool CanBeHit() const override { return IsAlive() && CanBeDamaged(); }
  bool IsEnemyOfTeam(std::optional<int> team) const override;  // true only in PvP
};
