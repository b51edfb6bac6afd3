#include "skill_data.h"

#include "text_pattern.h"

bool SkillData::UsesAimedPoint() const {
  return launchType != LaunchType::Projectile && (IsLeap() || (!isOrbital && !isMelee));
}

int SkillData::ScatterCountFor(bool evolved) const {
  return evolved && scatterCountEvolved > 0 ? scatterCountEvolved : scatterCount;
}

int SkillData::ChainBouncesFor(bool evolved) const {
  return evolved && chainBouncesEvolved > 0 ? chainBouncesEvolved : chainBounces;
}

void SkillData::GenerateLevels() {
  constexpr float shortestCooldown = .1f;  // s
  skillLevels.resize(std::max(maxAutoLevels, 0));
  for (int i = 0; i < skillLevels.size(); ++i) {
    SkillLevel& level = skillLevels[i];
    level.baseDamage = baseDamage + damageGrowth * i;
    level.attackerDamageRate = baseDamageContribution;
    level.speed = baseSpeed + speedGrowth * i;
    level.lifeTime = baseDuration + durationGrowth * i;
    level.cooldown = std::max(baseCooldown - cooldownReductionGrowth * i, shortestCooldown);
    level.description = FillPattern("Lvl {0}: DMG {1} (+{2}% PLR), CD {3:F2}s",
                                    {i + 1, level.baseDamage, baseDamageContribution * 100, level.cooldown});
  }
}

void SkillData::FillDerivedFields() {
  if (useAutoGeneration) GenerateLevels();
}

QString SkillData::Fault() const {
  if (skillName.isEmpty()) return "it has no skillName";
  if (skillLevels.isEmpty()) return "it has no skillLevels: nothing would be launched";
  if (cooldown < 0 || manaCost < 0) return "cooldown and manaCost can't be below 0";
  return "";
}
