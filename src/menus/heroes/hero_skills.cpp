#include "hero_skills.h"

#include "language_manager.h"
#include "local_number.h"
#include "perk_card_labels.h"
#include "popup_text.h"
#include "skill_growth.h"

using PopupText::Translate;

QList<Asset<SkillData>> AllSkillsOf(const CharacterData& hero) { return QList{hero.autoAttack} + hero.skills; }

SkillInfoEntry InfoOf(const SkillData& skill, bool isAttack) {
  const Asset<StatPerkData>& needed = skill.requireStatForEvolve;
  return {.icon = skill.icon.name,
          .title = Translate(skill.skillNameTranslated, skill.skillName),
          .kind = isAttack ? Tr("Attack") : Tr("Hero skill"),
          .description = Translate(skill.skillDescriptionTranslated, skill.skillDescription),
          .cooldown = skill.cooldown > 0 ? LocalNumber(Fill("{0:0.#}s", {skill.cooldown})) : QString(),
          .mana = int(skill.manaCost),
          .evolvesWith = needed ? Translate(needed->perkNameTranslated, needed->perkName) : QString()};
}

QList<SkillStep> StepsOf(const SkillData& skill, const CharacterStats& hero) {
  QList<SkillStep> steps;
  for (int level = 0; level < skill.skillLevels.size(); ++level) {
    const bool was = level > 0 && skill.skillLevels[level - 1].isEvolved;
    steps.append({.level = PerkCardLabels::Level(level + 1),
                  .effects = GrowthOf(skill, level, hero),
                  .evolves = skill.skillLevels[level].isEvolved && !was});
  }
  return steps;
}
