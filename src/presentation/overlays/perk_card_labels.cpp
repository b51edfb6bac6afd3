#include "perk_card_labels.h"

#include "language_manager.h"
#include "local_number.h"

QString PerkCardLabels::StatName(StatType stat) {
  // clang-format off
  switch (stat) {
    case StatType::HP: return Tr("HP");
    case StatType::HPRegen: return Tr("HP Regen");
    case StatType::HPLeech: return Tr("Life Steal");
    case StatType::MP: return Tr("Mana");
    case StatType::MPRegen: return Tr("Mana Regen");
    case StatType::Damage: return Tr("Damage");
    case StatType::AttackSpeed: return Tr("Attack Speed");
    case StatType::CooldownReduction: return Tr("Cooldown Reduction");
    case StatType::CriticalRate: return Tr("Crit Rate");
    case StatType::CriticalDamageMultiplier: return Tr("Crit Damage");
    case StatType::Defense: return Tr("Defense");
    case StatType::Shield: return Tr("Shield");
    case StatType::MoveSpeed: return Tr("Move Speed");
    case StatType::CollectRange: return Tr("Pickup Range");
    case StatType::MaxStats: return Tr("Stat Slots");
    case StatType::MaxSkills: return Tr("Skill Slots");
  }
  // clang-format on
  return EnumNameOf(stat);
}

QString PerkCardLabels::LevelText(int level) { return Tr("Lv {0}", {level}); }

QString PerkCardLabels::FormatStatValue(StatType stat, float value) {
  constexpr float wholeFrom = 10;
  const bool isFraction =
      stat == StatType::HPLeech || stat == StatType::CriticalRate || stat == StatType::CriticalDamageMultiplier;
  if (isFraction) return LocalizeNumber(FillPattern("{0:0.#}%", {value * 100}));
  if (stat == StatType::CooldownReduction) return LocalizeNumber(FillPattern("{0:0.#}%", {value}));
  return LocalizeNumber(FillPattern(std::abs(value) >= wholeFrom ? "{0:0}" : "{0:0.##}", {value}));
}

QStringList PerkCardLabels::EffectTexts(const SkillPerkData& perk) {
  constexpr int maxTraits = 2;
  QStringList traits;
  if (perk.isMultiShot && perk.shots > 1) traits << Tr("Fires {0} shots", {perk.shots});
  if (perk.applyDOT) traits << Tr("Burns enemies");
  if (perk.applySlow) traits << Tr("Slows enemies");
  if (perk.applyStun) traits << Tr("Stuns enemies");
  if (perk.applyKnockback) traits << Tr("Knocks enemies back");
  if (perk.isOrbital) traits << Tr("Orbits around you");
  if (perk.isBoomerangSkill) traits << Tr("Comes back like a boomerang");
  if (perk.isRicochet) traits << Tr("Bounces between enemies");
  if (perk.isShield) traits << Tr("Grants a shield");
  if (perk.isDash) traits << Tr("Dashes forward");
  if (perk.isHpLeech) traits << Tr("Heals you on hit");
  return traits.mid(0, maxTraits);
}
