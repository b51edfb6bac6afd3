#include "character_data.h"

#include "log.h"

bool StatUpgrade::HasLevel(int level) const {
  if (level >= 1 && level <= upgradeMaxLevel) return true;
  WriteLog(Log::Level::Error, "StatUpgrade", "Invalid upgrade level.");
  return false;
}

int StatUpgrade::GetUpgradeCost(int newLevel) const { return HasLevel(newLevel) ? upgradeCosts[newLevel - 1] : 0; }

void StatUpgrade::ApplyUpgrade(CharacterStats& stats, int newLevel) const {
  if (HasLevel(newLevel)) stats[statType] += upgradeAmounts[newLevel - 1];
}

void CharacterData::FillDerivedFields() {
  if (expPerLevel.isEmpty()) expPerLevel = GrowthTable(maxLevel, initialExp, finalExp, expCalculationMethod);
  if (upgradeCostPerLevel.isEmpty()) {
    upgradeCostPerLevel =
        GrowthTable(maxLevel, initialUpgradeCost, finalUpgradeCost, upgradeCostCalculationMethod);
  }
}

QString CharacterData::Fault() const {
  constexpr int noHero = 255;  // IDs and skins are sent as one byte; the ID 255 means none
  if (characterId < 0 || characterId >= noHero) return "characterId has to be from 0 to 254";
  if (characterSkins.size() >= noHero) return "it has too many characterSkins";
  if (characterName.isEmpty()) return "it has no characterName";
  if (!characterType) return "it has no characterType";
  if (!characterModel) return "it has no characterModel";
  for (const CharacterSkin& skin : characterSkins)
    if (!skin.skinCharacterModel) return "the skin " + skin.skinName + " has no skinCharacterModel";
  if (!autoAttack) return "it has no autoAttack";
  if (maxLevel < 1) return "maxLevel has to be at least 1";
  if (expPerLevel.size() < maxLevel) return "expPerLevel is shorter than maxLevel";
  if (upgradeCostPerLevel.size() < maxLevel) return "upgradeCostPerLevel is shorter than maxLevel";
  for (const StatType stat : {StatType::HP, StatType::Damage, StatType::AttackSpeed, StatType::MoveSpeed,
                              StatType::CriticalDamageMultiplier, StatType::MaxStats, StatType::MaxSkills})
    if (!(baseStats[stat] > 0)) return "baseStats.base" + EnumNameOf(stat) + " has to be above 0";
  for (const StatUpgrade& upgrade : statUpgrades) {
    if (upgrade.upgradeAmounts.size() < upgrade.upgradeMaxLevel ||
        upgrade.upgradeCosts.size() < upgrade.upgradeMaxLevel)
      return "the upgrade of " + EnumNameOf(upgrade.statType) + " has fewer amounts or costs than levels";
  }
  return "";
}
