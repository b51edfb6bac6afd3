#include "hero_staging.h"

#include <QMetaEnum>

#include "driver.h"
#include "game_instance.h"
#include "gameplay_manager.h"

namespace {

using Words = Driver::Words;

constexpr float forEver = 1e6f;  // s

CharacterEntity& Hero() { return *(*GameplayManager::Singleton)->character; }

void SetAttack(Words& words) {
  bool isKnown = false;
  const int mode = QMetaEnum::fromType<AttackControlMode>().keyToValue(qPrintable(words.Next()), &isKnown);
  if (!isKnown) throw std::runtime_error("there is no such way to attack");
  GameInstance::Singleton->defaultAttackControl = AttackControlMode(mode);
}

void MakeMighty(Words& words) {
  Hero().ApplyInvincible(forEver);
  Hero().characterStatsComponent->AlterDamage(float(words.Number()));
}

void SetMana(Words& words) {
  Hero().ConsumeMP(Hero().GetCurrentMP());
  Hero().ApplyHealMP(int(words.Number()));
}

}  // namespace

void TeachHeroStaging(Driver& driver) {
  driver.taught["attack"] = SetAttack;
  driver.taught["mighty"] = MakeMighty;
  driver.taught["mana"] = SetMana;
  driver.taught["shield"] = [](Words& words) { Hero().ApplyShield(int(words.Number())); };
  driver.taught["buff"] = [](Words& words) {
    Hero().characterBuffsComponent->ApplyDamageBuff(1, float(words.Number()));
  };
  driver.taught["debuff"] = [](Words& words) { Hero().ReceiveMoveSpeedDebuff(.2f, float(words.Number())); };
}
