// The `RunKind` of base defense: `DayNightCycle` sends the monsters. The run goes on when the hero dies, and is
// lost when the core is destroyed.
#pragma once
#include "component.h"
#include "run_kind.h"

class DefenceRunKind : public Component, public RunKind {
 public:
  // Index in `CampaignMaps` of the base that `TryStartOwnWaves` creates. Empty only in tests.
  std::optional<int> campaignIndex;

  bool TryStartOwnWaves() override;
  void OnMonsterSpawned(Vector3 position) override;
  bool HandlesAvatarDeath() const override;
  bool HasBase() const override { return true; }

  int SecondsLasted() const override;
  int GoldFound() const override;  // credited on pickup, so it is kept even in defeat
  // The core's health bar is at the top, and has to stay.
  bool ShowsClockDuringBoss() const override { return true; }
  bool CanZoomCamera() const override { return true; }
  bool IsBaseDestroyed() const override;

  bool DefeatKeepsGold() const override { return true; }
  void OnSurrender() override;

  void Awake() override { *runKind = *this; }
};
