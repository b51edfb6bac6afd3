#include "day_night_light.h"

#include "base_light.h"
#include "day_night_cycle.h"
#include "day_night_look.h"
#include "sky_light.h"

void DayNightLight::Update() {
  const Ref<DayNightCycle>& cycle = *DayNightCycle::Active;
  if (!cycle || !cycle->State) return;
  darkness = DayNightLook::Step(
      darkness, DayNightLook::Target(cycle->Phase(), cycle->PhaseTimeRemaining(), duskSeconds, dawnLevel),
      time().delta, blendSeconds);
  *NightAmount = darkness;
  if (darkness <= 0 || darkness >= 1) isMorning = darkness >= 1;
  if (std::exchange(lastDarkness, darkness) != darkness)
    sky->ChangeTo(baseLight::LightFor(cycle->campaignIndex, darkness, isMorning));
}
