#include "structure_bonus.h"

#include "dawn_upgrades.h"
#include "day_night_cycle.h"

float RunBonusFactor(const StructureDefinition& structure, StructureStat stat) {
  switch (stat) {
    case StructureStat::Health:
      return DawnUpgrades::Multiplier(DawnEffect::StructureShield);
    case StructureStat::Damage:
      return DawnUpgrades::Multiplier(DawnEffect::TurretDamage);
    case StructureStat::Range:
      return DawnUpgrades::Multiplier(DawnEffect::TurretRange);
    case StructureStat::Production:
      return structure.produces == RunResource::Yema ? DawnUpgrades::Multiplier(DawnEffect::YemaIncome)
                                                     : DawnUpgrades::Multiplier(DawnEffect::ChatarraIncome) *
                                                           (*DayNightCycle::Active)->scrapIncomeMultiplier;
    default:
      return 1;
  }
}
