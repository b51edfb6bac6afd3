#include "enemy_support_aura.h"

#include "enemy_scan.h"
#include "game_effects_manager.h"
#include "turret_pulse.h"

void EnemySupportAura::Begin() {
  constexpr int maxShown = 8;
  constexpr Colour violet = 0xB66BFF;
  NextIn(how.interval);
  const Vector3 middle = object().Position();
  int reached = 0;
  for (const Ref<MonsterEntity>& one : EnemyScan::Current().Within(middle, how.radius, true)) {
    if (one == monster) continue;
    one->Heal(how.heal);
    one->BoostSpeed(how.speedMultiplier, how.speedSeconds);
    if (reached++ < maxShown)
      GameEffectsManager::SpawnEffect({{"enemy_mend"}}, one->object().Position(), {}, one->object());
  }
  TurretPulse::Spawn(middle, .4f, how.radius, .6f, violet, .22f, .16f);
  if (reached == 0) return;
  ++pulses;
  Show(how.signs);
}
