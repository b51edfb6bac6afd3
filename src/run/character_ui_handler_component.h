// Keeps the display above a hero's head up to date.
#pragma once
#include "overhead_display.h"
#include "run_events.h"

class CharacterUIHandlerComponent : public Component {
 public:
  float decreaseHpBarDelay = .12f;  // s until lost health begins to fade
  float decreaseHPBarSpeed = 1.5f;  // shares of the bar a second
  float mpLerpSpeed = 4;
  Colour ammoFullColor = 0xFF9E1A, ammoRechargeColor = 0xDB6E14, ammoDeniedColor = 0xFF332E;
  float deniedDuration = .35f;  // s
  float deniedShake = .05f;     // m

  void Initialize(const Ref<CharacterEntity>& entity);
  bool IsLocalOwner() const { return isLocal; }

  // At once, as other peers' heroes need it.
  void SetHpImmediate(float current, float max);
  void SetMpImmediate(float current, float max);
  void SetShieldImmediate(float shield, float max);
  void SetLevel(int level);
  void SetIcons(bool invincible, bool buff, bool debuff);

  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

 private:
  void OnHealth(const PlayerHealthChangedEvent& event);
  void OnEnergy(const PlayerEnergyChangedEvent& event);
  void OnShield(const PlayerShieldChangedEvent& event);
  void OnExperience(const PlayerEXPChangeEvent& event);
  void OnInvincible(const PlayerInvincibleEvent& event);
  void OnDied(const PlayerDiedEvent& event);
  void OnRevived(const PlayerRevivedEvent& event);
  void OnBuff(const BuffReceivedEvent& event);
  void OnBuffRemoved(const BuffRemovedEvent& event);
  void OnDebuff(const DebuffReceivedEvent& event);
  void OnDebuffRemoved(const DebuffRemovedEvent& event);
  void OnAttackDenied(const PlayerAttackDeniedEvent& event);

  void ShowVitals();
  void ShowShots();
  void RefreshLocalState();

  Ref<CharacterEntity> entity;
  Ref<OverheadDisplay> display;
  bool isLocal = false;
  float shownEnergy = 1;      // what the energy bar goes to
  double lossShownUntil = 0;  // s of game time
  double invincibleUntil = 0;
  double deniedAt = -1;       // s of game time: the refused shot
  double nextLocalCheck = 0;  // s of real time
};
