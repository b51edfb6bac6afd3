#include "game_settings.h"

void GameSettings::FillDerivedFields() {
  if (accountLevels.accountExpPerLevel.isEmpty()) AutoFillAccountExp();
  if (characterMastery.masteryExpPerLevel.isEmpty()) AutoFillMasteryExp();
}

void GameSettings::AutoFillAccountExp() {
  AccountLevel& curve = accountLevels;
  curve.accountExpPerLevel =
      GrowthTable(curve.accountMaxLevel, curve.initialExp, curve.finalExp, curve.accountExpCalculationMethod);
}

void GameSettings::AutoFillMasteryExp() {
  CharacterMastery& curve = characterMastery;
  curve.masteryExpPerLevel =
      GrowthTable(curve.maxMasteryLevel, curve.initialExp, curve.finalExp, curve.characterExpCalculationMethod);
}

QString GameSettings::Fault() const {
  if (masteryLevels.isEmpty()) return "masteryLevels can't be empty";
  if (minNameLength > maxNameLength || minPasswordLength > maxPasswordLength)
    return "minNameLength or minPasswordLength is above the maximum";
  for (const RewardItem& day : newPlayerRewardItems + dailyRewardItems)
    if (const QString fault = day.Fault(); !fault.isEmpty()) return "reward " + day.rewardId + ": " + fault;
  return "";
}
