#include "run_daylight.h"

#include "event_bus.h"
#include "sky_light.h"

void RunDaylight::OnEnable() {
  EventBus::Subscribe<&RunDaylight::OnTick>(*this);
  sky->ChangeTo(plan->scenery->LightAt(0));
}

void RunDaylight::OnDisable() { EventBus::Unsubscribe<&RunDaylight::OnTick>(*this); }

void RunDaylight::OnTick(const GameTimerTickEvent& event) {
  sky->ChangeTo(plan->scenery->LightAt(1 - float(event.SecondsElapsed) / float(plan->survivalTime)), 1);
}
