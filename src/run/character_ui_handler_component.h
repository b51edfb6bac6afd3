// Keeps the display above a hero's head up to date.
#pragma once
#include "overhead_display.h"
#include "run_events.h"

class CharacterUIHandlerComponent : public Component {
 public:
  float decreaseHpBarDelay = .12f;  // s until lost health begins to fade
  float decreaseHPBarSpeed = 1.5f;  // shares of the bar a second
  float mpLerpSpeed = 4;            // the same for energy
  float deniedDuration = .35f;      // s that the shots blink when there is none left
  float deniedShake = .05f;         // m

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

 private:
  void OnAttackDenied(const PlayerAttackDeniedEvent& event);
  OverheadDisplay::Side SideOfEntity() const;
  void ShowHealth(float share);
  void ShowShots(bool areSeen);

  Ref<CharacterEntity> entity;
  Ref<OverheadDisplay> display;
  double lossFadesAt = 0;  // s of game time
  double deniedAt = -1e9;  // s of game time
};
