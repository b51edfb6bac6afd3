// How much is left of a monster. Its authority alone decides; whoever hits it anywhere asks there.
#pragma once
#include <map>

#include "character_animation.h"
#include "events.h"
#include "hit_target.h"
#include "network.h"
#include "stat_type.h"

class MonsterHealth : public NetworkComponent, public HitTarget, public Mortal {
  using Object = Ref<GameObject>;
  void OnNetHpChanged(float before);
  void OnRequestDamage(Sender sender, float amount, bool critical, Object attacker, std::uint64_t hitId);
  void OnShowDamage(Sender, int amount, bool critical);
  void OnNotifyDeath(Sender) { RaiseReplicaDeath(); }

 public:
  Property<float, &MonsterHealth::OnNetHpChanged> NetHp{this};
  Property<float> NetHpScale{this, 1};
  RemoteCall<&MonsterHealth::OnRequestDamage> RPC_RequestDamage{this, From::Anyone, To::Authority};
  RemoteCall<&MonsterHealth::OnShowDamage> RPC_ShowDamage{this, From::Authority, To::All};
  RemoteCall<&MonsterHealth::OnNotifyDeath> RPC_NotifyDeath{this, From::Authority, To::Others};

  Event<float> OnHealthChanged, OnHealed;  // with what is left
  Event<> OnDeath;                         // where the damage was dealt
  Event<> OnReplicaDeath;                  // everywhere else

  void Setup(const CharacterStats& stats);                           // a new life
  void SetHpScale(float scale) { hpScale = std::max(.01f, scale); }  // before it
  void AdoptReplicatedHp();                                          // by its next authority

  float CurrentHp() const { return HasAuthority() ? currentHp : *NetHp; }
  float MaxHp() const { return stats.baseHP * hpScale; }
  const CharacterStats& Stats() const { return stats; }
  double LastHit() const { return lastHit; }  // s of the match

  float ApplyDamageFromHit(const Ref<GameObject>& attacker, std::uint64_t hitId, float amount,
                           bool critical) override;
  void ApplyStatusFromHit(const Ref<GameObject>& attacker, std::uint64_t hitId, const StatusEffect& effect,
                          Vector3 origin, const QString& dotSource) override;
  void ApplyDamageRequest(float amount, bool critical);  // without an attacker
  void ReceiveDamage(float amount, bool critical);       // by the authority
  void ApplyHeal(float amount);

  // The same hit can come by several ways; its damage and each of its effects count once.
  bool IsNews(const Ref<GameObject>& attacker, std::uint64_t hitId, int kind = damage);

  bool CanBeHit() const override { return isSetUp && CurrentHp() > 0; }
  float CurrentHealth() const override { return CurrentHp(); }
  float MaxHealth() const override { return MaxHp(); }
  bool IsAlive() const override { return CurrentHp() > 0; }

 private:
  static constexpr int damage = -1;
  struct HitKey {
    std::uint32_t attacker = 0;  // 0: nobody known
    std::uint64_t hitId = 0;
    std::uint32_t source = 0;  // the player who told of it, if the attacker isn't known
    int kind = damage;         // or that of the effect
    auto operator<=>(const HitKey&) const = default;
  };

  bool IsRepeat(const HitKey& key);
  void LocalApplyHp(float before, float now);
  void RaiseReplicaDeath();

  CharacterStats stats;
  float currentHp = 0, hpScale = 1;
  bool isSetUp = false, replicaDeathRaised = false;
  double lastHit = -9;
  std::map<HitKey, double> hitSeenAt;  // s of game time
};
