#include "skill_input.h"

#include "dialogue_manager.h"
#include "game_flow.h"
#include "language_manager.h"
#include "ui_gameplay.h"

bool IsSkillInputBlocked() {
  return Game::Current().IsPaused() || gameFlow->IsLoading() || DialogueManager::CapturesInput();
}

Asset<SkillData> SkillAt(const CharacterEntity& hero, int skillIndex) {
  const bool hasSkill = hero.characterData && skillIndex < hero.characterData->skills.size();
  return hasSkill ? hero.GetSkillData(skillIndex) : Asset<SkillData>();
}

float CooldownLeft(const CharacterEntity& hero, int skillIndex) {
  if (!SkillAt(hero, skillIndex)) return 0;
  return skillIndex < 0 ? hero.GetManualAttackCooldownRemaining() : hero.GetSkillCooldownRemaining(skillIndex);
}

float BaseCooldown(const CharacterEntity& hero, int skillIndex) {
  if (!SkillAt(hero, skillIndex)) return 0;
  return skillIndex < 0 ? hero.GetAttackInterval() : hero.GetSkillCooldown(skillIndex);
}

bool WarnIfManaMissing(CharacterEntity& hero, const SkillData& skill) {
  if (hero.GetCurrentMP() >= skill.manaCost) return false;
  hero.DisplayMPInsufficientMessage(Tr(notEnoughMp));
  if (const Ref<UIGameplay>& screen = *UIGameplay::Singleton) screen->DisplayMPInsufficientMessage(notEnoughMp);
  return true;
}

bool Cast(CharacterEntity& hero, int skillIndex, Vector3 aim) {
  const bool isUsed = hero.UseSkill(skillIndex, aim);
  hero.SetDirectionalAimActive(false, skillIndex, isUsed);
  return isUsed;
}
