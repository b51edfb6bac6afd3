#include "defence_hud.h"

#include "avatar_respawn.h"
#include "boss_display.h"
#include "day_night_cycle.h"
#include "edge_signs.h"
#include "incubator_core.h"
#include "language_manager.h"
#include "perk_slots.h"
#include "run_counters.h"
#include "run_day.h"
#include "run_resources.h"
#include "spawn_ring.h"
#include "ui_gameplay.h"
#include "ui_gameplay_hud.h"

namespace {

DayNightCycle& Cycle() { return **DayNightCycle::Active; }

template <class T> void SwitchOff() {
  for (const Ref<T>& one : FindAll<T>()) one->SetEnabled(false);
}

}  // namespace

void DefenceHud::Awake() {
  screen = Open<BaseHud>();
  screen->onCallNight = [] { Cycle().CallNight(); };
  HidePartsOfOtherRuns();
}

void DefenceHud::HidePartsOfOtherRuns() {
  SwitchOff<RunDay>();
  SwitchOff<SpawnRing>();
  SwitchOff<RunCounters>();
  SwitchOff<PerkSlots>();
  if (const Ref<UIGameplay>& run = *UIGameplay::Singleton) run->Hud->SetEnabled(false);
}

void DefenceHud::Update() {
  const DayNightCycle& cycle = Cycle();
  screen->SetEnabled(cycle.IsRunning() && !game().IsPaused());
  if (!cycle.State) return;
  const bool isNight = cycle.Phase() == CyclePhase::Night, isDay = cycle.Phase() == CyclePhase::Day;
  screen->phase = isNight ? "night" : isDay ? "day" : "dawn";
  screen->night = cycle.Night();
  screen->nights = cycle.TotalNights();
  screen->clock = isDay ? UIGameplay::TimeText(int(std::ceil(cycle.PhaseTimeRemaining()))) : "";
  screen->enemies = cycle.EnemiesLeft();
  screen->canCallNight = isDay;
  screen->signs = isNight ? SignsOfAttackers() : QList<EdgeSign>();
  if (const Ref<UIGameplay>& run = *UIGameplay::Singleton) screen->hasBoss = run->bossDisplay->hasBar;
  Announce();
  ShowCore();
  ShowPurse();
}

void DefenceHud::Announce() {
  const DayNightCycle& cycle = Cycle();
  if (std::exchange(announced, cycle.Phase()) == cycle.Phase()) return;
  switch (cycle.Phase()) {
    case CyclePhase::Day:
      screen->banner = Tr("Day {0}", {cycle.Night()});
      screen->bannerText = Tr("Build, before they come");
      break;
    case CyclePhase::Night:
      screen->banner = Tr("Night {0}", {cycle.Night()});
      screen->bannerText = Tr("Hold the core");
      break;
    default:
      return;
  }
  ++screen->banners;
}

void DefenceHud::ShowCore() {
  const Ref<IncubatorCore>& core = *IncubatorCore::Active;
  if (!core) return;
  screen->core = core->Health.Fraction();
  screen->coreFigure = core->FigureNow();
  const int now = int(std::ceil(core->Health.Current()));
  screen->coreBlows += now < std::exchange(screen->coreHealth, now);
}

void DefenceHud::ShowPurse() {
  const RunWallet& wallet = (*RunResources::Active)->Wallet;
  screen->yolk = wallet.Get(RunResource::Yema);
  screen->scrap = wallet.Get(RunResource::Chatarra);
  screen->hearts = (*AvatarRespawn::Active)->Lives.Hearts();
}
