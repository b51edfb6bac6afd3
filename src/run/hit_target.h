// What heroes can hurt: monsters, boxes, towers. It stands on the object whose collider is met.
#pragma once
#include <cstdint>

#include "game_object.h"
#include "per_game.h"

class HitTarget {
 public:
  virtual ~HitTarget() = default;
  virtual bool CanBeHit() const { return true; }  // the dead can't
  // Who hits, and which hit it was: the same one doesn't count twice.
  virtual void ApplyDamageFromHit(const Ref<GameObject>& attacker, std::uint64_t hitId, float amount,
                                  bool critical) = 0;
};

// A new number for each hit; no peer uses another one's.
std::uint64_t NextHitId();
