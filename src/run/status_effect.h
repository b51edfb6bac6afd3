// What a hit can do besides hurting.
#pragma once
#include <cstdint>
#include <tuple>

enum class StatusEffectKind : std::uint8_t { Slow, Stun, Knockback, Dot };

struct StatusEffect {
  StatusEffectKind kind = StatusEffectKind::Slow;
  float amount = 0;        // a slow: fraction or percent; a push: m; damage over time: points in all
  float duration = 0;      // s
  float pushCooldown = 0;  // s in which nothing else pushes the same target

  static auto Fields(auto& self) { return std::tie(self.kind, self.amount, self.duration, self.pushCooldown); }
};
