// What the run of a defence answers: its nights go by `DayNightCycle`, and only the core loses it.
#pragma once
#include "component.h"
#include "run_kind.h"

class DefenceKind : public Component, public RunKind {
 public:
  std::optional<int> map;  // of the campaign, whose base it opens; none: one stands already

  bool Begin() override;
  void OnMonsterComes(Vector3 place) override;
  bool HandlesAvatarDeath() const override;
  bool HasBase() const override { return true; }

  int SecondsLasted() const override;
  int GoldFound() const override;                    // the player's at once, whatever becomes of the base
  bool KeepsClock() const override { return true; }  // the core stands in that place
  bool HasOwnCamera() const override { return true; }
  bool HasFallen() const override;

  bool DefeatKeepsGold() const override { return true; }
  void GiveUp() override;

  void Awake() override { *runKind = *this; }
};
