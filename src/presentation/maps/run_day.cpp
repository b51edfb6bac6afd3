#include "run_day.h"

#include "event_bus.h"
#include "sky.h"

void RunDay::OnEnable() {
  EventBus::Subscribe<&RunDay::OnTick>(*this);
  sky->Turn(plan->scenery->LightAt(0));
}

void RunDay::OnDisable() { EventBus::Unsubscribe<&RunDay::OnTick>(*this); }

void RunDay::OnTick(const GameTimerTickEvent& event) {
  sky->Turn(plan->scenery->LightAt(1 - float(event.SecondsElapsed) / float(plan->survivalTime)), 1);
}
