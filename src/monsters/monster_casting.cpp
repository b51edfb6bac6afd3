// Where a monster meets its skills.
#include "monster_entity.h"
#include "monster_look.h"

Vector3 MonsterEntity::ShootOrigin() const {
  const Offset& offset = data->shootOrigin;
  return object().WorldPlace().Outward(Vector3{offset.x, offset.y, offset.z});
}

void MonsterEntity::PlaySkillAnimNet(int skillIndex) {
  look->PlaySkill(skillIndex);
  OnMonsterUseSkill.Tell();
}

// For a new life, and when this peer takes it over.
void MonsterEntity::SetUpSkills(float /*startDelay*/) {}

void MonsterEntity::HoldSkills(float /*seconds*/) {}

void MonsterEntity::SendShockwave(const BossPhase& /*phase*/) {}
