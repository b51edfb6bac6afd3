#include "day_night_light.h"

#include "base_light.h"
#include "day_night_cycle.h"
#include "day_night_look.h"
#include "sky.h"

void DayNightLight::Update() {
  const Ref<DayNightCycle>& cycle = *DayNightCycle::Active;
  if (!cycle || !cycle->State) return;
  dark = DayNightLook::Step(
      dark, DayNightLook::Target(cycle->Phase(), cycle->PhaseTimeRemaining(), duskSeconds, dawnLevel),
      time().delta, blendSeconds);
  *NightAmount = dark;
  if (dark <= 0 || dark >= 1) rises = dark >= 1;
  if (std::exchange(shown, dark) != dark) sky->Turn(baseLight::At(cycle->campaignIndex, dark, rises));
}
