// How much each kind of tower has done, beside how much there was to do: a measure for tuning a defence. It counts
// for as long as it exists.
#pragma once
#include <QString>
#include <map>

#include "turret.h"

class BalanceLedger : public Component {
 public:
  const std::map<QString, float>& Towers() const { return towers; }  // damage, by the ids of the structures
  const std::map<QString, float>& CoreDamage() const {
    return besiegers;
  }                                                    // what it took from each kind of monster
  float TowerDamage() const;                           // of all
  float FallenHealth() const { return fallenHealth; }  // of all monsters that died, as they are designed
  int Fallen() const { return fallen; }
  void Clear();

  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnHitDealt(const Ref<Turret>& turret, const Ref<MonsterEntity>& monster, float damage);
  void OnKorvathDied(const Ref<MonsterEntity>& monster);

  void OnCoreStruck(const Ref<MonsterEntity>& monster, const float& damage);

  std::map<QString, float> towers, besiegers;
  float fallenHealth = 0;
  int fallen = 0;
};
