// What hits leave on a monster: it is slowed, stunned, pushed and burnt, and one sees it. Its authority decides.
#pragma once
#include <QString>
#include <array>

#include "network.h"
#include "status_effect.h"

class MonsterHealth;
class Walker;

class MonsterStatus : public NetworkComponent {
  using Object = Ref<GameObject>;
  void OnRequestStatus(Sender sender, StatusEffect effect, Vector3 origin, Object attacker, std::uint64_t hitId);
  void OnShownChanged();

 public:
  Property<std::uint8_t, &MonsterStatus::OnShownChanged> shown{this};  // a bit for each kind
  RemoteCall<&MonsterStatus::OnRequestStatus> RPC_RequestStatus{this, From::Anyone, To::Authority};

  void ApplyStatusFromHit(const Object& attacker, std::uint64_t hitId, const StatusEffect& effect, Vector3 origin,
                          const QString& dotSource);
  void Slow(float percent, float duration);
  void Stun(float duration);
  void Knockback(Vector3 origin, float distance, float duration);
  void ApplyDot(const QString& source, int totalDamage, float duration);  // the same source begins anew

  bool IsStunned() const { return match().now < stunnedUntil; }
  bool IsHeld() const { return IsStunned() || match().now < pushedUntil; }
  float Pace() const { return match().now < slowedUntil ? 1 - slowness : 1; }  // share of its speed

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

 private:
  struct Dot {
    QString source;
    int ticks = 0, perTick = 0, rest = 0;
    double next = 0;  // s of the match
  };

  void Apply(const StatusEffect& effect, Vector3 origin, const QString& dotSource);
  void Burn(Dot& dot);

  Ref<MonsterHealth> health;
  Ref<Walker> walker;
  float slowness = 0;                                                               // 0 … 1
  Vector3 push;                                                                     // m/s
  double slowedUntil = 0, stunnedUntil = 0, pushedUntil = 0, pushBlockedUntil = 0;  // s of the match
  std::vector<Dot> dots;
  std::array<Object, 4> signs;  // by kind
};
