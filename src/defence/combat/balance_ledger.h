// Statistics for tuning base defense: the damage that each kind of tower deals with its hits, the damage to the
// core, and the health of all monsters that died. It counts for as long as it exists.
#pragma once
#include <QString>
#include <map>

#include "turret.h"

class BalanceLedger : public Component {
 public:
  const std::map<QString, float>& Towers() const { return towers; }  // damage, by the IDs of the structures
  const std::map<QString, float>& CoreDamageByMonster() const {
    return coreDamage;
  }                                                    // damage to the core, by monster
  float TowerDamage() const;                           // total damage that all towers deal with their hits
  float FallenHealth() const { return fallenHealth; }  // total maximum health of all monsters that died
  int Fallen() const { return fallen; }                // number of monsters that died
  void Clear();

  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnHitDealt(const Ref<Turret>& turret, const Ref<MonsterEntity>& monster, float damage);
  void OnKorvathDied(const Ref<MonsterEntity>& monster);

  void OnCoreStruck(const QString& monsterName, const float& damage);

  std::map<QString, float> towers, coreDamage;
  float fallenHealth = 0;
  int fallen = 0;
};
