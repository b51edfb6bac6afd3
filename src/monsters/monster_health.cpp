#include "monster_health.h"

#include "damage_popup.h"
#include "event_bus.h"
#include "juice_manager.h"
#include "monster_entity.h"
#include "monster_status.h"
#include "run_events.h"

namespace {

constexpr double memory = 3;  // s in which the same hit doesn't count again

}  // namespace

void MonsterHealth::Setup(const CharacterStats& next) {
  stats = next;
  if (HasAuthority()) {
    NetHpScale = hpScale;
    NetHp = currentHp = MaxHp();
  } else {
    hpScale = NetHpScale > 0 ? *NetHpScale : 1;
  }
  replicaDeathRaised = false;
  lastHit = -9;
  hitSeenAt.clear();
  isSetUp = true;
}

void MonsterHealth::AdoptReplicatedHp() {
  if (HasAuthority() && NetHp > 0) currentHp = NetHp;
}

float MonsterHealth::ApplyDamageFromHit(const Ref<GameObject>& attacker, std::uint64_t hitId, float amount,
                                        bool critical) {
  if (!(amount > 0) || !isSetUp) return 0;
  const float felt = std::min(amount, std::max(CurrentHp(), 0.f));
  if (!HasAuthority()) {
    RPC_RequestDamage(amount, critical, attacker, hitId);
  } else if (IsNews(attacker, hitId)) {
    ReceiveDamage(amount, critical);
  }
  return felt;
}

void MonsterHealth::ApplyStatusFromHit(const Ref<GameObject>& attacker, std::uint64_t hitId,
                                       const StatusEffect& effect, Vector3 origin, const QString& dotSource) {
  object().Find<MonsterStatus>()->ApplyStatusFromHit(attacker, hitId, effect, origin, dotSource);
}

bool MonsterHealth::IsNews(const Ref<GameObject>& attacker, std::uint64_t hitId, int kind) {
  const Ref<NetworkObject> shared = attacker ? attacker->Find<NetworkObject>() : Ref<NetworkObject>();
  return !IsAttached() || !IsRepeat({shared ? shared->id : 0, hitId, 0, kind});
}

void MonsterHealth::ApplyDamageRequest(float amount, bool critical) {
  if (!(amount > 0) || !isSetUp) return;
  HasAuthority() ? ReceiveDamage(amount, critical) : RPC_RequestDamage(amount, critical, {}, NextHitId());
}

// One hits with what is one's own.
void MonsterHealth::OnRequestDamage(Sender sender, float amount, bool critical, Object attacker,
                                    std::uint64_t hitId) {
  const Ref<NetworkObject> shared = attacker ? attacker->Find<NetworkObject>() : Ref<NetworkObject>();
  if (shared && sender.player != shared->input && sender.player != shared->authority) return;
  const HitKey key = shared ? HitKey{shared->id, hitId} : HitKey{0, hitId, sender.player.number};
  if (amount > 0 && !IsRepeat(key)) ReceiveDamage(amount, critical);
}

bool MonsterHealth::IsRepeat(const HitKey& key) {
  std::erase_if(hitSeenAt, [now = time().now](const auto& seen) { return now - seen.second > memory; });
  return !hitSeenAt.try_emplace(key, time().now).second;
}

void MonsterHealth::ReceiveDamage(float amount, bool critical) {
  if (!(amount > 0) || !HasAuthority() || !(currentHp > 0)) return;
  const float before = currentHp;
  NetHp = currentHp = std::clamp(currentHp - amount, 0.f, MaxHp());
  RPC_ShowDamage(int(amount), critical);
  if (!(currentHp > 0)) RPC_NotifyDeath();
  LocalApplyHp(before, currentHp);
  if (!(currentHp > 0)) OnDeath.Tell();
}

void MonsterHealth::ApplyHeal(float amount) {
  if (!(amount > 0) || !HasAuthority() || !(currentHp > 0)) return;
  const float before = currentHp;
  NetHp = currentHp = std::min(currentHp + amount, MaxHp());
  LocalApplyHp(before, currentHp);
}

void MonsterHealth::OnNetHpChanged(float before) {
  if (HasAuthority() || !isSetUp) return;
  LocalApplyHp(before, NetHp);
  if (before > 0 && !(NetHp > 0)) RaiseReplicaDeath();
}

void MonsterHealth::RaiseReplicaDeath() {
  if (!HasAuthority() && !std::exchange(replicaDeathRaised, true)) OnReplicaDeath.Tell();
}

void MonsterHealth::LocalApplyHp(float before, float now) {
  if (now < before) lastHit = match().now;
  const Ref<MonsterEntity> monster = object().Find<MonsterEntity>();
  if (now < before)
    JuiceManager::OnMonsterHpDecreased(object(), before - now, MaxHp(), !(now > 0), monster->IsFinalBoss());
  if (monster->IsFinalBoss()) EventBus::Publish(BossHealthChangedEvent{monster, now, MaxHp()});
  if (now < before) OnHealthChanged.Tell(now);
  if (now > before) OnHealed.Tell(now);
}

void MonsterHealth::OnShowDamage(Sender, int amount, bool critical) {
  const Ref<MonsterEntity> monster = object().Find<MonsterEntity>();
  monster->ShowHit(critical);
  DamagePopup::Show(amount, monster->Head(), critical);
}
