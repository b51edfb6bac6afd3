// What the time of a run brings: its light, its music, and the dawn that no rotten one stands.
#pragma once
#include "component.h"
#include "run_events.h"
#include "run_plan.h"

class RunDay : public Component {
 public:
  Asset<RunPlan> plan;

  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

 private:
  void OnTick(const GameTimerTickEvent& event);
};
