// What one sees and feels of a hit: it flashes, gives way, shakes the picture and holds the time. Every player has
// his own; nothing of it is sent. Whoever deals or suffers damage tells it here.
#pragma once
#include "game_object.h"
#include "juice_settings.h"
#include "per_game.h"

// A model that has its own way to take a hit.
class OwnHitAnimation {
 public:
  virtual ~OwnHitAnimation() = default;
  virtual void PlayHitAnimation() = 0;
};

class JuiceManager {
  using Object = Ref<GameObject>;

 public:
  static inline const PerGame<JuiceManager> Instance;

  static void Warm() { *Instance; }  // so that the first hit doesn't wait for it

  JuiceManager() { ReloadSettings(); }
  JuiceSettings settings;
  void ReloadSettings();            // as they are in the data
  void SetCameraShake(bool wants);  // the player; kept on the device

  // For each hit that heroes and their summons land, before it takes effect. Health 0: nobody knows it.
  static void OnHitConfirmed(const Object& attacker, const Object& target, float damage, bool critical,
                             float targetCurrentHp = 0, float targetMaxHp = 0);
  static void OnMonsterHpDecreased(const Object& monster, float lost, float maxHp, bool died,
                                   bool isFinalBoss = false);
  static void OnBossPhase(const Object& boss);
  static void OnRemotePlayerHurt(const Object& victim, float lost, float maxHp);
  static void OnPlayerHealthChanged(const Object& hero, float currentHp, float maxHp);  // up or down
  static void OnPlayerDied(const Object& hero);

  static void SlowMo(float scale, float seconds);  // alone only; s of real time

 private:
  void ConfirmHit(const Object& attacker, const Object& target, float damage, bool critical, float currentHp,
                  float maxHp);
  void ShowMonsterHurt(const Object& monster, bool died, bool isFinalBoss);
  void ShowBossDeath();
  void ShowOwnHeroHurt(const Object& hero, float lost, float maxHp);

  void Flash(const Object& target, Colour colour) const;
  void Squash(const Object& target, float amount) const;
  void Shake(float intensity, float duration);
  void Stop(float seconds, const Object& victim, const Object& attacker = {});
  void StopAll(float seconds);

  struct Latest {
    double until = 0;  // s of real time in which only more comes through
    float strength = 0;

    bool Refuses(float next, float cooldown);
  };
  Latest lastShake, lastStop;
  Object lastHitTarget;
  double lastHitTime = -10;  // s of real time
  Object ownHero;
  float ownHeroHealth = 0;  // last seen
};
