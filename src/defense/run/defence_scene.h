// A base to defend, as soon as a run begins on a map of the campaign.
#pragma once
#include "defence_run.h"
#include "defence_services.h"
#include "game.h"

// What monsters ask of it.
class DefendedBase : public Component, public Defence {
 public:
  float HealthMultiplier(bool finalBoss) const override;
  float ToAvatar(float damage, bool finalBoss) const override;
  float ToBase(float damage, bool finalBoss) const override;
  Ref<DefendedCore> Core() const override;

  void Awake() override { *defence = *this; }
};

// Outlives all scenes.
class DefenceOpener : public Component, public DefenceRun {
 public:
  bool Begin() override;
  bool HandlesAvatarDeath() const override;

  void Awake() override { *defenceRun = *this; }
};

void AddDefence();  // once a program
