// What thumbs and keys have in common when they ask for a skill.
#pragma once
#include "character_entity.h"

constexpr int attackIndex = CharacterEntity::AutoAttackSkillIndex;
constexpr int mostSkills = 4;  // that have a button and a key
inline const QString notEnoughMp = "Not enough MP to use skill";

// The run stands still, or somebody speaks and stops it: then hands don't reach the hero. What they still hold
// afterwards goes on, and what they have let go does nothing.
bool IsOutOfReach();

// None for a place that this hero hasn't got: there are more buttons than some have skills.
Asset<SkillData> SkillAt(const CharacterEntity& hero, int skillIndex);

float CooldownLeft(const CharacterEntity& hero, int skillIndex);  // s
float FullCooldown(const CharacterEntity& hero, int skillIndex);  // s, before any reduction

// If he can't pay for it, he and the screen say so.
bool ComplainsOfMana(CharacterEntity& hero, const SkillData& skill);

// Such a skill needs no aim, and is cast by the press.
inline bool IsCastAtOnce(const SkillData& skill) { return skill.AimMode == AimType::ForwardDirection; }

// Ends his aim too. Says whether he cast it.
bool Cast(CharacterEntity& hero, int skillIndex, Vector3 aim);
