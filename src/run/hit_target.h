// What heroes, their allies and towers can hurt. It stands on the object whose collider is met, or above it.
#pragma once
#include <cstdint>
#include <optional>

#include "element_data.h"
#include "game_object.h"
#include "status_effect.h"

class HitTarget {
 public:
  virtual ~HitTarget() = default;

  virtual bool CanBeHit() const { return true; }                            // the dead can't
  virtual bool IsFoeOf(std::optional<int> /*team*/) const { return true; }  // monsters are everybody's
  virtual Asset<CharacterTypeData> Element() const { return {}; }
  virtual float CurrentHealth() const { return 0; }  // 0: it doesn't say
  virtual float MaxHealth() const { return 0; }
  // Where hits are seen and heard. None for mere things, such as boxes: they show nothing, and nothing leaps to
  // them.
  virtual Ref<GameObject> EffectAnchor() const { return TargetObject(); }
  GameObject& TargetObject() const;  // on which it stands

  // Who hits, and which hit it was: the same one doesn't count twice. Says how much of it heals one who lives on
  // blows.
  virtual float ApplyDamageFromHit(const Ref<GameObject>& attacker, std::uint64_t hitId, float amount,
                                   bool critical) = 0;
  virtual void ApplyStatusFromHit(const Ref<GameObject>& /*attacker*/, std::uint64_t /*hitId*/,
                                  const StatusEffect&, Vector3 /*origin*/, const QString& /*dotSource*/) {}
};

// Of a hero or an ally who hits. Monsters have none.
std::optional<int> TeamOf(const Ref<GameObject>& attacker);

// A new number for each hit; no peer uses another one's.
std::uint64_t NextHitId();
