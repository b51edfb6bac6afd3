#include "monster_status.h"

#include <cmath>

#include "game_effects_manager.h"
#include "monster_health.h"
#include "numbers.h"

namespace {

constexpr float mostSlowed = .9f;                                          // nobody stands still by it
constexpr double dotInterval = .5;                                         // s
constexpr const char* signNames[] = {"slowed", "stunned", "", "burning"};  // by kind

std::uint8_t BitOf(StatusEffectKind kind) { return std::uint8_t(1 << int(kind)); }

}  // namespace

void MonsterStatus::Awake() {
  health = object().Find<MonsterHealth>();
  walker = object().Find<Walker>();
}

void MonsterStatus::OnEnable() {
  slowedUntil = stunnedUntil = pushedUntil = pushBlockedUntil = 0;
  dots.clear();
}

void MonsterStatus::OnDisable() {
  for (Object& sign : signs) GameEffectsManager::ReleaseEffect(std::exchange(sign, {}));
}

void MonsterStatus::ApplyStatusFromHit(const Object& attacker, std::uint64_t hitId, const StatusEffect& effect,
                                       Vector3 origin, const QString& dotSource) {
  if (!HasAuthority()) return RPC_RequestStatus(effect, origin, attacker, hitId);
  if (health->IsNews(attacker, hitId, int(effect.kind))) Apply(effect, origin, dotSource);
}

void MonsterStatus::OnRequestStatus(Sender sender, StatusEffect effect, Vector3 origin, Object attacker,
                                    std::uint64_t hitId) {
  const Ref<NetworkObject> shared = attacker ? attacker->Find<NetworkObject>() : Ref<NetworkObject>();
  if (!shared || (sender.player != shared->input && sender.player != shared->authority)) return;
  if (health->IsNews(attacker, hitId, int(effect.kind))) Apply(effect, origin, {});
}

void MonsterStatus::Apply(const StatusEffect& effect, Vector3 origin, const QString& dotSource) {
  if (!health->CanBeHit()) return;
  switch (effect.kind) {
    case StatusEffectKind::Slow:
      return Slow(effect.amount, effect.duration);
    case StatusEffectKind::Stun:
      return Stun(effect.duration);
    case StatusEffectKind::Knockback:
      if (match().now < pushBlockedUntil) return;
      pushBlockedUntil = match().now + std::max(effect.pushCooldown, 0.f);
      return Knockback(origin, effect.amount, effect.duration);
    case StatusEffectKind::Dot:
      return ApplyDot(dotSource, Rounded(effect.amount), effect.duration);
  }
}

// Designers write slows as fractions or as percent.
void MonsterStatus::Slow(float percent, float duration) {
  const float size = std::abs(percent);
  slowness = std::min(size > 1 ? size / 100 : size, mostSlowed);
  slowedUntil = match().now + duration;
}

void MonsterStatus::Stun(float duration) { stunnedUntil = std::max(stunnedUntil, match().now + duration); }

void MonsterStatus::Knockback(Vector3 origin, float distance, float duration) {
  if (!(duration > 0)) return;
  const Vector3 away = object().Position() - origin;
  push = Normalized({away.x, 0, away.z}) * (distance / duration);
  pushedUntil = match().now + duration;
}

void MonsterStatus::ApplyDot(const QString& source, int totalDamage, float duration) {
  const int ticks = int(std::ceil(duration / dotInterval));
  if (ticks < 1) return;
  std::erase_if(dots, [&](const Dot& dot) { return dot.source == source; });
  dots.push_back({source, ticks, totalDamage / ticks, totalDamage % ticks, match().now});
}

// It leaves one point: only blows kill.
void MonsterStatus::Burn(Dot& dot) {
  dot.next += dotInterval;
  const int damage = dot.perTick + (--dot.ticks == 0 ? dot.rest : 0);
  health->ReceiveDamage(float(std::min(damage, Rounded(health->CurrentHp()) - 1)), false);
}

void MonsterStatus::Update() {
  if (!HasAuthority() || game().paused) return;
  const double now = match().now;
  if (now < pushedUntil) walker->MoveBy(push * match().delta);
  for (Dot& dot : dots)
    if (now >= dot.next) Burn(dot);
  std::erase_if(dots, [](const Dot& dot) { return dot.ticks < 1; });
  const int bits = (now < slowedUntil ? BitOf(StatusEffectKind::Slow) : 0) |
                   (IsStunned() ? BitOf(StatusEffectKind::Stun) : 0) |
                   (dots.empty() ? 0 : BitOf(StatusEffectKind::Dot));
  const auto seen = std::uint8_t(health->CanBeHit() ? bits : 0);  // not on the fallen
  if (seen != shown) shown = seen;
}

void MonsterStatus::OnShownChanged() {
  for (int kind = 0; kind < int(signs.size()); ++kind) {
    const bool wanted = shown >> kind & 1;
    if (wanted == bool(signs[kind])) continue;
    GameEffectsManager::ReleaseEffect(std::exchange(signs[kind], {}));
    if (wanted) {
      signs[kind] =
          GameEffectsManager::SpawnEffect(EffectName{{signNames[kind]}}, object().Position(), {}, object());
    }
  }
}
