// What a hero can do in a fight, and how it grows there from level to level in his hands.
#pragma once
#include "character_data.h"
#include "perk_entry.h"

struct SkillInfoEntry {
  Q_GADGET
  FIELD(QString, icon)
  FIELD(QString, title)
  FIELD(QString, kind)  // the attack or a skill
  FIELD(QString, description)
  FIELD(QString, cooldown)  // 12s; none: it has none
  FIELD(int, mana)
  FIELD(QString, evolvesWith)  // none: with nothing
  bool operator==(const SkillInfoEntry&) const = default;
};

struct SkillStep {
  Q_GADGET
  FIELD(QString, level)
  FIELD(QList<PerkEffect>, effects)
  FIELD(bool, evolves)
  bool operator==(const SkillStep&) const = default;
};

QList<Asset<SkillData>> AllSkillsOf(const CharacterData& hero);  // the basic attack first
SkillInfoEntry InfoOf(const SkillData& skill, bool isAttack);
QList<SkillStep> StepsOf(const SkillData& skill, const CharacterStats& hero);
