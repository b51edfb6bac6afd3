// Shows where a skill will land, before it is let go. It hangs on the hero; he also aims without one.
#pragma once
#include "skill_data.h"
#include "vector.h"

class AimIndicator {
 public:
  virtual ~AimIndicator() = default;
  virtual void BeginAim(const Asset<SkillData>& skill, int level, bool isBasicAttack, float deadZone) = 0;
  virtual void UpdateAim(Vector3 direction, float pull, bool isValid) = 0;  // pull: 0 … 1
  virtual void EndAim(bool used) = 0;
  virtual void CancelAim() = 0;
};
