#include "balance_ledger.h"

#include <numeric>

#include "incubator_core.h"
#include "monster_entity.h"
#include "placed_structure.h"

void BalanceLedger::OnEnable() {
  Clear();
  Turret::AnyHitDealt->Add<&BalanceLedger::OnHitDealt>(*this);
  MonsterEntity::KorvathDied->Add<&BalanceLedger::OnKorvathDied>(*this);
  if (*IncubatorCore::Active) (*IncubatorCore::Active)->Struck.Add<&BalanceLedger::OnCoreStruck>(*this);
}

void BalanceLedger::OnDisable() {
  Turret::AnyHitDealt->Remove<&BalanceLedger::OnHitDealt>(*this);
  MonsterEntity::KorvathDied->Remove<&BalanceLedger::OnKorvathDied>(*this);
  if (*IncubatorCore::Active) (*IncubatorCore::Active)->Struck.Remove<&BalanceLedger::OnCoreStruck>(*this);
}

void BalanceLedger::Clear() {
  towers.clear();
  coreDamage.clear();
  fallenHealth = 0;
  fallen = 0;
}

float BalanceLedger::TowerDamage() const {
  return std::accumulate(towers.begin(), towers.end(), 0.f,
                         [](float sum, const auto& tower) { return sum + tower.second; });
}

void BalanceLedger::OnHitDealt(const Ref<Turret>& turret, const Ref<MonsterEntity>&, float damage) {
  towers[turret->Structure()->Definition().id] += damage;
}

void BalanceLedger::OnCoreStruck(const QString& monsterName, const float& damage) {
  coreDamage[monsterName] += damage;
}

void BalanceLedger::OnKorvathDied(const Ref<MonsterEntity>& monster) {
  fallenHealth += monster->Stats().baseHP;
  ++fallen;
}
