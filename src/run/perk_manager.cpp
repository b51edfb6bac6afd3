#include "perk_manager.h"

#include "character_entity.h"
#include "game_instance.h"
#include "preferences.h"

Ref<PerkManager> PerkManager::GetOrCreate() {
  if (!*Instance) {
    const Ref<GameObject> object = GameObject::CreateInactive("perks");
    object->persistent = true;
    object->Add<PerkManager>();
    object->SetActive(true);
  }
  return *Instance;
}

void PerkManager::Awake() {
  if (*Instance) return Destroy(object());
  *Instance = *this;
}

void PerkManager::LoadAllPerks() {
  if (!isLoaded) ReloadPerks();
}

void PerkManager::ReloadPerks() {
  const auto unlocked = [this](auto all) {
    all.removeIf(
        [this](const auto& one) { return !one || !IsItemUnlocked(one->isUnlockedByDefault, one->unlockId); });
    return all;
  };
  const GameInstance& data = *GameInstance::Singleton;
  unlockedWeapons = unlocked(data.allSkillData);
  unlockedStatItems.clear();
  unlockedBookItems.clear();
  for (const Asset<StatPerkData>& perk : unlocked(data.allStatPerkData))
    (perk->category == PerkCategory::Book ? unlockedBookItems : unlockedStatItems).push_back(perk);
  unlockedSkillBooks = unlocked(data.allSkillPerkData);
  isLoaded = true;
}

bool PerkManager::IsItemUnlocked(bool isUnlockedByDefault, const QString& unlockId) const {
  if (ignoreShopUnlocks || isUnlockedByDefault) return true;
  if (!unlockId.isEmpty()) return preferences->Int("Unlocked_" + unlockId) == 1;
  WriteLog(Log::Level::Warning, LogName(), "Un item de la tienda no tiene 'Unlock Id'. Se mantendrá bloqueado.");
  return false;
}

bool IsEvolutionRequirementMet(const SkillPerkData& perk, const Ref<CharacterEntity>& hero) {
  return !perk.perkRequireToEvolveSkill || (hero && hero->HasStatPerk(perk.perkRequireToEvolveSkill));
}

bool CanEvolve(const SkillPerkData& perk, const Ref<CharacterEntity>& hero) {
  return perk.hasEvolution && IsEvolutionRequirementMet(perk, hero);
}

bool CanLevelUp(const SkillPerkData& perk, const Ref<CharacterEntity>& hero, int currentLevel) {
  if (currentLevel >= perk.maxLevel) return false;
  const bool isLast = currentLevel + 1 == perk.maxLevel;
  return !isLast || !perk.hasEvolution || IsEvolutionRequirementMet(perk, hero);
}
