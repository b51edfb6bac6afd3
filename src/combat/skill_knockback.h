// How a skill pushes: from where, how far and how long; along with a dash, towards a point, or into a wall.
#pragma once
#include "damage_provider.h"

struct KnockbackPlan {
  bool Push = false;
  Vector3 Origin;       // away from there, or towards it
  float Distance = 0;   // m; below 0: towards it
  float Duration = 0;   // s
  float CarryTime = 0;  // s that a dashing attacker takes it along
  float SlamStun = 0;   // s, if it meets a wall
  Vector3 SlamPoint;
};

namespace SkillKnockback {

KnockbackPlan Resolve(const SkillData& skill, const DamageHitContext& hit, Vector3 target, bool canPush);
float ResolveStun(const SkillData& skill, const DamageHitContext& hit, Vector3 target, const KnockbackPlan& plan);
bool WithinStunRadius(const SkillData& skill, const DamageHitContext& hit, Vector3 target);

}  // namespace SkillKnockback
