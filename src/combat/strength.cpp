#include "strength.h"

#include "character_attack_component.h"
#include "numbers.h"
#include "shot_data.h"

namespace {

// Of the shot when it is fully grown, or of its explosion. Skills and perks call these the same.
float WidestRadiusOf(const auto& data, const TemplateName& shot) {
  const float grown = data.sizeChangeConfig.enableSizeChange ? data.sizeChangeConfig.finalSizeX : 1;
  return std::max(ShotRadius(shot) * grown, data.explodeOnDestroy ? ShotRadius(data.explodeDamageEntity) : 0);
}

int ShotsOf(const SkillData& skill, bool isEvolved) {
  const bool changes = isEvolved && skill.evolveChanges;
  const int scattered = skill.IsTargetedLaunch() ? skill.ScatterCountFor(isEvolved) : 0;
  if (scattered > 0) return scattered;
  const auto& waves = changes && !skill.shotWavesEvolved.isEmpty() ? skill.shotWavesEvolved : skill.shotWaves;
  int inWaves = 0;
  for (const ShotWave& wave : waves) inWaves += wave.shotCount;
  if (skill.isAdvancedMultiShot && inWaves > 0) return inWaves;
  return !skill.isMultiShot && !skill.isOrbital ? 1 : changes ? skill.shotsEvolved : skill.shots;
}

float PaceOf(float interval) { return interval > 0 ? 1 / interval : 0; }

Strength StrengthOf(const SummonData& ally, int level, const CharacterStats& hero) {
  const auto blow = [&](float percentOfOwner) {
    return (hero.baseDamage * percentOfOwner / 100 + ally.flatDamage) *
           GrowthAt(ally.damageBonusPerSkillLevel, level);
  };
  Strength strength{.seconds = ally.lifetime};
  if (ally.canBeDamaged) {
    const float health = hero.baseHP * ally.hpPercentOfOwnerMaxHp / 100 + float(ally.flatHp);
    strength.health = Rounded(health * GrowthAt(ally.hpBonusPerSkillLevel, level));
  }
  switch (ally.action) {
    case SummonAction::Melee:
    case SummonAction::Ranged:
      strength.damage = blow(ally.damagePercentOfOwner);
      strength.pace = PaceOf(ally.attackInterval);
      break;
    case SummonAction::HealAura:
      strength.healing = std::max(1, Rounded(hero.baseHP * ally.healPercentOfOwnerMaxHp / 100 *
                                             GrowthAt(ally.healBonusPerSkillLevel, level)));
      strength.pace = PaceOf(ally.auraInterval);
      break;
    case SummonAction::DamageAura:
      strength.damage = blow(ally.auraDamagePercentOfOwner);
      strength.radius = ally.auraRadius;
      strength.pace = PaceOf(ally.auraInterval);
      break;
    case SummonAction::ExplodeOnContact:
      strength.damage = blow(ally.explodeDamagePercentOfOwner);
      strength.radius = ally.explodeRadius;
      strength.blasts = ally.charges;
      break;
  }
  return strength;
}

}  // namespace

Strength StrengthOf(const SkillPerkData& perk, int level, const CharacterStats& hero) {
  const bool isLast = level >= perk.maxLevel && perk.maxLvDamagePrefab;
  const float rest =
      std::max(CharacterAttackComponent::MinPerkVolleyInterval, perk.withoutCooldown ? 0 : perk.cooldown);
  return {
      .damage = perk.damagePerLevel.value(level - 1) + perk.attackerDamageRate.value(level - 1) * hero.baseDamage,
      .shots = ShotsOf(perk, level),
      .radius = WidestRadiusOf(perk, isLast ? perk.maxLvDamagePrefab : perk.initialDamagePrefab),
      .seconds = perk.speed > 0 && !perk.isOrbital ? 0 : perk.lifeTime,
      .pace = PaceOf(rest)};
}

Strength StrengthOf(const SkillData& skill, int level, const CharacterStats& hero) {
  if (skill.summonData) return StrengthOf(*VariantAt(skill.summonData, level), level, hero);
  const SkillLevel row = skill.skillLevels.value(level - 1);
  const bool hasOtherShot = row.isEvolved && skill.evolvedDamageEntityPrefab;
  const bool flies = row.speed > 0 && !skill.isOrbital;
  const float damage = row.baseDamage + row.attackerDamageRate * hero.baseDamage;
  const float range = skill.isBoomerangSkill ? skill.maxDistance : row.speed * row.lifeTime;
  return {
      .damage = damage,
      .shots = ShotsOf(skill, row.isEvolved),
      .jumps = skill.ChainBouncesFor(row.isEvolved),
      .radius = WidestRadiusOf(skill, hasOtherShot ? skill.evolvedDamageEntityPrefab : skill.damageEntityPrefab),
      .range = flies ? range : 0,
      .seconds = flies ? 0 : row.lifeTime,
      .leech = skill.isHpLeech ? skill.hpLeechRate * damage : 0};
}

int ShotsOf(const SkillPerkData& perk, int level) {
  const int shots = !perk.isMultiShot ? 1 : IsEvolved(perk, level) ? perk.shotsEvolved : perk.shots;
  return perk.spawnAtTarget ? std::clamp(shots, 1, CharacterAttackComponent::MaxStrikeTargets) : shots;
}

Asset<SummonData> VariantAt(Asset<SummonData> ally, int level) {
  constexpr int mostSteps = 4;
  for (int step = 0; step < mostSteps; ++step) {
    const Asset<SummonData> next = ally->evolvedVariant;
    if (!next || next == ally || ally->evolvedFromLevel < 1 || ally->evolvedFromLevel > level) break;
    ally = next;
  }
  return ally;
}
