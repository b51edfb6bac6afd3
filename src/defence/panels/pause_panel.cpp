#include "pause_panel.h"

#include "day_night_cycle.h"
#include "incubator_core.h"

void PausePanel::OnEnable() {
  PauseMenuView::OnEnable();
  const DayNightCycle& cycle = **DayNightCycle::Active;
  const IncubatorCore& base = **IncubatorCore::Active;
  night = cycle.Night();
  nights = cycle.TotalNights();
  isNight = cycle.Phase() == CyclePhase::Night;
  core = base.Health.Fraction();
  coreHealth = int(std::ceil(base.Health.Current()));
  coreMost = int(std::ceil(base.Health.Max()));
  coreFigure = base.FigureNow();
  orbit = CoreOrbitCamera::Request(room);
}

void PausePanel::OnDisable() {
  orbit = {};
  PauseMenuView::OnDisable();
}
