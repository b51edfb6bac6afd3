#include "structure_gifts.h"

#include "dawn_upgrades.h"
#include "day_night_cycle.h"

float GiftFor(const StructureDefinition& what, StructureStat stat) {
  switch (stat) {
    case StructureStat::Health:
      return DawnUpgrades::Multiplier(DawnEffect::StructureShield);
    case StructureStat::Damage:
      return DawnUpgrades::Multiplier(DawnEffect::TurretDamage);
    case StructureStat::Range:
      return DawnUpgrades::Multiplier(DawnEffect::TurretRange);
    case StructureStat::Production:
      return what.produces == RunResource::Yema ? DawnUpgrades::Multiplier(DawnEffect::YemaIncome)
                                                : DawnUpgrades::Multiplier(DawnEffect::ChatarraIncome) *
                                                      (*DayNightCycle::Active)->scrapIncomeMultiplier;
    default:
      return 1;
  }
}
