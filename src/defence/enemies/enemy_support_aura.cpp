#include "enemy_support_aura.h"

#include "enemy_scan.h"
#include "game_effects_manager.h"
#include "turret_pulse.h"

void EnemySupportAura::Use() {
  constexpr int maxShown = 8;
  constexpr Color violet = 0xB66BFF;
  ScheduleNext(data.interval);
  const Vector3 center = object().Position();
  int affected = 0;
  for (const Ref<MonsterEntity>& one : EnemyScan::Current().MonstersWithin(center, data.radius, true)) {
    if (one == monster) continue;
    one->Heal(data.heal);
    one->BoostSpeed(data.speedMultiplier, data.speedSeconds);
    if (affected++ < maxShown)
      GameEffectsManager::SpawnEffect({{"enemy_mend"}}, one->object().Position(), {}, one->object());
  }
  TurretPulse::Spawn(center, .4f, data.radius, .6f, violet, .22f, .16f);
  if (affected == 0) return;
  ++pulses;
  PlayCues(data.signs);
}
