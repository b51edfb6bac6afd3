// Rules and numbers of the whole game, from data/game.json.
#pragma once
#include "character_data.h"
#include "coins.h"
#include "reward_data.h"

namespace platforms {
Q_NAMESPACE
enum class PlatformType { Mobile, PC };
Q_ENUM_NS(PlatformType)
enum class WorldType { World3D, World2D };
Q_ENUM_NS(WorldType)
}  // namespace platforms
using platforms::PlatformType, platforms::WorldType;

// Experience that an account needs for each level.
struct AccountLevel {
  Q_GADGET
  FIELD(int, accountMaxLevel)
  FIELD(int, initialExp)
  FIELD(int, finalExp)
  FIELD(ExpCalculationMethod, accountExpCalculationMethod)
  FIELD(QList<int>, accountExpPerLevel)
  bool operator==(const AccountLevel&) const = default;
};

// Experience that a hero needs for each mastery level.
struct CharacterMastery {
  Q_GADGET
  FIELD(int, maxMasteryLevel)
  FIELD(int, initialExp)
  FIELD(int, finalExp)
  FIELD(ExpCalculationMethod, characterExpCalculationMethod)
  FIELD(QList<int>, masteryExpPerLevel)
  bool operator==(const CharacterMastery&) const = default;
};

// Name and icon of one mastery level.
struct CharacterMasteryLevel {
  Q_GADGET
  FIELD(QString, masteryName)
  FIELD(NameTranslatedByLanguage, masteryNameTranslated)
  FIELD(PictureName, masteryIcon)
  bool operator==(const CharacterMasteryLevel&) const = default;
};

struct GameSettings {
  Q_GADGET
  FIELD(int, minPasswordLength, 8)
  FIELD(int, maxPasswordLength, 20)
  FIELD(bool, requireUppercase)
  FIELD(bool, requireLowercase)
  FIELD(bool, requireNumbers)
  FIELD(bool, requireSpecial)
  FIELD(AccountLevel, accountLevels)
  FIELD(CharacterMastery, characterMastery)
  FIELD(QList<CharacterMasteryLevel>, masteryLevels)
  FIELD(float, advantageDamageIncrease, .2f)
  FIELD(float, weaknessDamageReduction, .2f)
  FIELD(int, BattlePassEXP, 210)          // unused
  FIELD(int, battlePassDurationDays, 60)  // unused
  FIELD(QString, mainMenuScene, "Home")
  FIELD(QString, goldCurrency, coins::Gold)
  FIELD(QList<RewardItem>, newPlayerRewardItems)  // by day
  FIELD(QList<RewardItem>, dailyRewardItems)
  FIELD(int, maxLevelPass, 100)
  FIELD(float, baseExpPass, 1000)
  FIELD(int, SeasonLengthInDays, 30)
  FIELD(float, incPerLevelPass, .1f)
  FIELD(QString, battlePassCurrencyID, coins::Diamonds)
  FIELD(int, battlePassPrice, 1000)
  FIELD(QString, changeNameTick, "TKN")
  FIELD(int, minNameLength, 3)
  FIELD(int, maxNameLength, 20)
  FIELD(int, ticketsToChange, 1)
  FIELD(bool, needTicket)
  FIELD(PlatformType, platformType)
  FIELD(WorldType, worldType)
  FIELD(AttackControlMode, defaultAttackControl, AttackControlMode::Automatic)
  FIELD(bool, autoAimSkillsOnTap, true)
  bool operator==(const GameSettings&) const = default;

  void FillDerivedFields();
  QString Fault() const;

  void AutoFillAccountExp();
  void AutoFillMasteryExp();
};
