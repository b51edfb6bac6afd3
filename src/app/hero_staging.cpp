#include "hero_staging.h"

#include <QMetaEnum>

#include "driver.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "spawn_points.h"

namespace {

using Words = Driver::Words;

constexpr float forEver = 1e6f;        // s
constexpr Vector3 besideHim{4, 0, 0};  // m

GameplayManager& Run() { return **GameplayManager::Singleton; }
CharacterEntity& Hero() { return *Run().character; }

void SetAttack(Words& words) {
  bool isKnown = false;
  const int mode = QMetaEnum::fromType<AttackControlMode>().keyToValue(qPrintable(words.Next()), &isKnown);
  if (!isKnown) throw std::runtime_error("there is no such way to attack");
  GameInstance::Singleton->defaultAttackControl = AttackControlMode(mode);
  if (*GameplayManager::Singleton) Hero().characterAttackComponent->ResumeAutoAttack();
}

void MakeMighty(Words& words) {
  Hero().ApplyInvincible(forEver);
  Hero().characterStatsComponent->AlterDamage(float(words.Number()));
}

void SetMana(Words& words) {
  Hero().ConsumeMP(Hero().GetCurrentMP());
  Hero().ApplyHealMP(int(words.Number()));
}

void AwaitBoss(Words& words) {
  Run().bossPrefab = {{words.Next()}};
  Run().winCondition = WinCondition::SurvivalTimeAndKillBoss;
  Run().SetTimeRemaining(int(words.Number()));
  const auto area = GameObject::Create("spawn area", Hero().object().Position() + besideHim)->Add<SpawnPoints>();
  area->radius = 1;
  Run().spawnPointsList = {area};
}

}  // namespace

void TeachHeroStaging(Driver& driver) {
  driver.taught["attack"] = SetAttack;
  driver.taught["mighty"] = MakeMighty;
  driver.taught["grown"] = [](Words&) { Run().maxLevel = Hero().GetCurrentLevel(); };
  driver.taught["boss"] = AwaitBoss;
  driver.taught["mana"] = SetMana;
  driver.taught["shield"] = [](Words& words) { Hero().ApplyShield(int(words.Number())); };
  driver.taught["buff"] = [](Words& words) {
    Hero().characterBuffsComponent->ApplyDamageBuff(1, float(words.Number()));
  };
  driver.taught["debuff"] = [](Words& words) { Hero().ReceiveMoveSpeedDebuff(.2f, float(words.Number())); };
}
