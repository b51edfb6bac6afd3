// Ties a map's story to the course of its defence: the card with its rules and the opening words, then the
// tutorial; at dusk who comes for the first time; and a last word after the victory. Where nobody reads, all of it
// is left out.
#pragma once
#include "core_orbit_camera.h"
#include "day_night_state.h"
#include "game.h"

class FarmBriefings : public Component {
 public:
  void Awake() override;
  void Update() override;
  void OnDisable() override { opening = {}, orbit = {}; }

 private:
  void OnPhaseChanged(const CyclePhase& from, const CyclePhase& to);
  void BeginRun();
  void EndIntro();
  void BriefNight();

  // Until all has been said before the first day.
  Game::Pause opening;
  CoreOrbitCamera::Orbit orbit;
};
