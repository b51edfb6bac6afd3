#include "hero_commands.h"

#include <QMetaEnum>

#include "account_commands.h"
#include "character_controller_component.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "prompt_queue.h"
#include "script_driver.h"
#include "ui_gameplay.h"
#include "ui_gameplay_adapted.h"

namespace {

using Words = ScriptDriver::Words;

constexpr float veryLong = 1e6f;  // s

CharacterEntity& Hero() { return *ActiveRun().character; }

void SetAttackControl(Words& words) {
  bool isValid = false;
  const int mode = QMetaEnum::fromType<AttackControlMode>().keyToValue(qPrintable(words.Next()), &isValid);
  if (!isValid) throw std::runtime_error("there is no such attack control mode");
  GameInstance::Singleton->defaultAttackControl = AttackControlMode(mode);
  if (!*GameplayManager::Singleton) return;
  Hero().characterAttackComponent->StopAutoAttack();
  Hero().characterAttackComponent->ResumeAutoAttack();
}

void MakeInvincible(Words& words) {
  Hero().ApplyInvincible(veryLong);
  Hero().characterStatsComponent->AlterDamage(float(words.NextNumber()));
}

void SetMana(Words& words) {
  Hero().ConsumeMP(Hero().GetCurrentMP());
  Hero().ApplyHealMP(int(words.NextNumber()));
}

void SetPerkOrSkillLevel(Words& words) {
  const QString name = words.Next();
  const int level = int(words.NextNumber());
  if (const auto perk = FindByName(GameInstance::Singleton->allSkillPerkData, name)) {
    ActiveRun().SetPerkLevelTo(ActiveRun().character, perk, level);
    Hero().ApplySkillPerk(perk);
    return runScreen->UpdateSkillPerkUI();
  }
  if (const auto perk = FindByName(GameInstance::Singleton->allStatPerkData, name)) {
    while (ActiveRun().GetPerkLevel(perk) < level) ActiveRun().SetPerkLevel(perk, 0);
    return runScreen->UpdateStatPerkUI();
  }
  const auto skill = FindByName(GameInstance::Singleton->allSkillData, name);
  if (!skill) throw std::out_of_range("there is no skill or perk '" + name.toStdString() + "'");
  for (int own = ActiveRun().GetBaseSkillLevel(skill) + 1; own < level; ++own) ActiveRun().LevelUpBaseSkill(skill);
}

void GainLevels(Words& words) {
  const CharacterStatsComponent& stats = *Hero().characterStatsComponent;
  for (int remaining = int(words.NextNumber()); remaining > 0; --remaining)
    ActiveRun().IncrementGainXP(stats.GetXPToNextLevel() - stats.CurrentXP);
}

void OfferCards(Words& words) {
  QList<PerkOffer> offers;
  const GameInstance& data = *GameInstance::Singleton;
  for (const QString& name : words) {
    const qsizetype before = offers.size();
    if (const auto perk = FindByName(data.allStatPerkData, name)) offers.push_back(perk);
    if (const auto perk = FindByName(data.allSkillPerkData, name)) offers.push_back(perk);
    if (const auto skill = FindByName(data.allSkillData, name)) offers.push_back(skill);
    if (offers.size() == before) throw std::out_of_range("there is no skill or perk '" + name.toStdString() + "'");
  }
  ActiveRun().prompts->Enqueue([offers] {
    (*UIGameplay::Singleton)
        ->levelUps->PerkView()
        ->Show(ActiveRun().character, offers, ActiveRun().IsRunnerActive());
    return true;
  });
}

}  // namespace

void RegisterHeroCommands(ScriptDriver& driver) {
  driver.commands["attack"] = SetAttackControl;
  driver.commands["invincible"] = MakeInvincible;
  driver.commands["stop-level-ups"] = [](Words&) { ActiveRun().maxLevel = Hero().GetCurrentLevel(); };
  driver.commands["learn"] = SetPerkOrSkillLevel;
  driver.commands["kill-hero"] = [](Words&) { Hero().characterStatsComponent->ReceiveDamage(1e9f); };
  driver.commands["levels"] = GainLevels;
  driver.commands["offer"] = OfferCards;
  driver.commands["experience"] = [](Words& words) { ActiveRun().IncrementGainXP(int(words.NextNumber())); };
  driver.commands["panel"] = [](Words&) { OpenScreen<UIGameplayAdapted>(); };
  driver.commands["damage-hero"] = [](Words& words) { Hero().ReceiveDamage(float(words.NextNumber())); };
  driver.commands["teleport"] = [](Words& words) {
    const Vector3 position{float(words.NextNumber()), 0, float(words.NextNumber())};
    Hero().object().Find<CharacterControllerComponent>()->Teleport(position, false);
  };
  driver.commands["mana"] = SetMana;
}
