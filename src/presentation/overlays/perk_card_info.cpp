// What a card says.
#include "language_manager.h"
#include "perk_card_labels.h"
#include "perk_entry.h"
#include "perk_manager.h"
#include "popup_text.h"
#include "portraits.h"
#include "stat_icons.h"

using PopupText::Translate;

namespace {

GameplayManager& Run() { return **GameplayManager::Singleton; }

QString Or(const QString& text, const QString& otherwise) { return text.isEmpty() ? otherwise : text; }

QString StatPerkName(const StatPerkData& perk) {
  return Translate(perk.perkNameTranslated, Or(perk.perkName, PerkCardLabels::StatName(perk.statType)));
}

QList<PerkEffect> DamageLine(float next, float current) {
  constexpr float worthTelling = .5f;  // points
  if (!(next > 0)) return {};
  const bool rises = current > 0 && next - current > worthTelling;
  return {{.before = Tr("Damage {0}", {Rounded(next)}),
           .gain = rises ? Fill("(+{0})", {Rounded(next - current)}) : QString(),
           .icon = IconFor(StatType::Damage)}};
}

// An ally has no damage of his own: he grows by shares of what he is at first.
QList<PerkEffect> GrowthOf(const SummonData& ally) {
  QList<PerkEffect> effects;
  const auto add = [&](float percent, const QString& what, StatType looksLike) {
    if (percent > 0)
      effects.push_back({.gain = Fill("+{0:0.#}%", {percent}), .after = what, .icon = IconFor(looksLike)});
  };
  if (ally.action == SummonAction::HealAura)
    add(ally.healBonusPerSkillLevel, Tr("Healing"), StatType::HPRegen);
  else
    add(ally.damageBonusPerSkillLevel, PerkCardLabels::StatName(StatType::Damage), StatType::Damage);
  if (ally.canBeDamaged) add(ally.hpBonusPerSkillLevel, PerkCardLabels::StatName(StatType::HP), StatType::HP);
  return effects;
}

// Its damage, and what else the level brings.
QList<PerkEffect> GrowthOf(const SkillData& skill, const SkillLevel& now, const SkillLevel& next) {
  if (skill.summonData) return GrowthOf(*skill.summonData);
  QList<PerkEffect> effects = DamageLine(next.baseDamage, now.baseDamage);
  const auto add = [&](const QString& line, float gain, StatType looksLike) {
    constexpr float worthTelling = .2f;
    if (gain < worthTelling) return;
    effects.push_back({.before = line, .gain = Fill("(+{0:0.#})", {gain}), .icon = IconFor(looksLike)});
  };
  if (const float range = next.speed * next.lifeTime; range > 0 && !skill.isOrbital)
    add(Tr("Range {0:0.#} m", {range}), range - now.speed * now.lifeTime, StatType::CriticalRate);
  else
    add(Tr("Lasts {0:0.#} s", {next.lifeTime}), next.lifeTime - now.lifeTime, StatType::CooldownReduction);
  if (const float rate = skill.hpLeechRate; skill.isHpLeech)
    add(Tr("Heals {0:0.#} a hit", {rate * next.baseDamage}), rate * (next.baseDamage - now.baseDamage),
        StatType::HPRegen);
  return effects;
}

PerkCardTag TagOfStep(int level, int maxLevel, bool evolves) {
  if (level == 0) return PerkCardTag::New;
  if (evolves) return PerkCardTag::Evolve;
  return level + 1 < maxLevel ? PerkCardTag::Upgrade : PerkCardTag::Max;
}

}  // namespace

PerkCardInfo PerkEntry::Info() const {
  PerkCardInfo info = std::visit([this](const auto& one) { return InfoOf(one); }, offer);
  info.toLevel = info.fromLevel + 1;
  if (info.fromLevel > 0) info.fromLabel = PerkCardLabels::Level(info.fromLevel);
  info.toLabel = PerkCardLabels::Level(info.toLevel);
  if (info.kind == PerkCardKind::Evolution) info.hint = Tr("Final form unlocked!");
  return info;
}

PerkCardInfo PerkEntry::InfoOf(const Asset<SkillPerkData>& perk) const {
  const int level = Run().GetSkillLevel(perk);
  const bool isReady = CanEvolve(*perk, Run().character), evolves = isReady && level + 1 == perk->maxLevel;
  const bool waits = perk->hasEvolution && !isReady;
  return {.icon = Or(evolves ? perk->maxLevelIcon.name : QString(), perk->icon.name),
          .iconFrame = evolves ? perk->maxLevelFrame.name : QString(),
          .name = Translate(perk->perkNameTranslated, Or(perk->perkName, perk.name())),
          .effects = DamageLine(perk->damagePerLevel.value(level), perk->damagePerLevel.value(level - 1)),
          .description = Or(Translate(perk->descriptionTranslated, perk->description),
                            PerkCardLabels::Traits(*perk).join('\n')),
          .hint = waits ? Tr("Evolves with {0}", {StatPerkName(*perk->perkRequireToEvolveSkill)}) : QString(),
          .hintIcon = waits ? perk->perkRequireToEvolveSkill->icon.name : QString(),
          .kind = evolves ? PerkCardKind::Evolution : PerkCardKind::Skill,
          .kindLabel = Tr("Skill"),
          .tag = TagOfStep(level, perk->maxLevel, evolves),
          .fromLevel = level,
          .maxLevel = perk->maxLevel};
}

PerkCardInfo PerkEntry::InfoOf(const Asset<StatPerkData>& perk) const {
  const int level = Run().GetPerkLevel(perk), maxLevel = Run().GetStatPerkMaxLevel(perk);
  return {.icon = Or(level + 1 >= maxLevel ? perk->maxLevelIcon.name : QString(), perk->icon.name),
          .name = StatPerkName(*perk),
          .effects = EffectsOf(*perk, level),
          .description = Translate(perk->descriptionTranslated, perk->description),
          .kind = PerkCardKind::Stat,
          .kindLabel = Tr("Stat"),
          .tag = TagOfStep(level, maxLevel, false),
          .fromLevel = level,
          .maxLevel = maxLevel,
          .rarity = roll ? roll->rarity : PerkRarity::Common,
          .rarityLabel = roll ? PerkCardLabels::RarityName(roll->rarity) : QString()};
}

QList<PerkEffect> PerkEntry::EffectsOf(const StatPerkData& perk, int level) const {
  constexpr float nothing = .0001f;
  float fixed = perk.fixedStat.values.value(level), percent = perk.rateStat.rates.value(level) * 100;
  if (roll) (perk.isPercentage ? percent : fixed) = roll->value;
  const bool hasFixed = std::abs(fixed) > nothing, hasRate = std::abs(percent) > nothing * 100;

  if (hasFixed && perk.statType == StatType::MaxStats) return {{.gain = Tr("+{0} stat slots", {Rounded(fixed)})}};
  if (hasFixed && perk.statType == StatType::MaxSkills)
    return {{.gain = Tr("+{0} skill slots", {Rounded(fixed)})}};
  const QString stat = PerkCardLabels::StatName(perk.statType);
  const QString icon = IconOf(perk.icon) == IconFor(perk.statType) ? QString() : IconFor(perk.statType);
  QList<PerkEffect> effects;
  if (hasFixed)
    effects.push_back(
        {.gain = "+" + PerkCardLabels::FormatStatValue(perk.statType, fixed), .after = stat, .icon = icon});
  if (hasRate) effects.push_back({.gain = Fill("+{0:0.#}%", {percent}), .after = stat, .icon = icon});
  return effects;
}

// The hero has its first level from the start.
PerkCardInfo PerkEntry::InfoOf(const Asset<SkillData>& skill) const {
  const Ref<CharacterEntity>& hero = Run().character;
  const int level = Run().GetBaseSkillLevel(skill) + 1, maxLevel = int(skill->skillLevels.size());
  const bool hasNext = level < maxLevel;
  const Asset<StatPerkData>& required = skill->requireStatForEvolve;
  const bool evolves =
      hasNext && skill->skillLevels[level].isEvolved && (!required || (hero && hero->HasStatPerk(required)));
  const bool looksEvolved = evolves || level + 1 == maxLevel;
  const bool isAttack = hero && hero->characterData && hero->characterData->autoAttack == skill;
  return {.icon = Or(looksEvolved ? skill->iconEvolved.name : QString(), skill->icon.name),
          .iconFrame = looksEvolved ? skill->frameEvolved.name : QString(),
          .name = Translate(skill->skillNameTranslated, skill->skillName),
          .effects = hasNext ? GrowthOf(*skill, skill->skillLevels[level - 1], skill->skillLevels[level])
                             : QList<PerkEffect>(),
          .description = Translate(skill->skillDescriptionTranslated, skill->skillDescription),
          .kind = evolves ? PerkCardKind::Evolution : PerkCardKind::HeroSkill,
          .kindLabel = isAttack ? Tr("Attack") : Tr("Hero skill"),
          .tag = TagOfStep(level, maxLevel, evolves),
          .fromLevel = level,
          .maxLevel = maxLevel};
}
