// What can be offered at a level-up: all that this player has unlocked.
#pragma once
#include "component.h"
#include "game_object.h"
#include "per_game.h"
#include "perk_data.h"
#include "skill_data.h"

class CharacterEntity;

// One for the whole game: it outlives the scenes.
class PerkManager : public Component {
 public:
  static inline const PerGame<Ref<PerkManager>> Instance;
  static Ref<PerkManager> Create();  // the one that is there, else a new one

  bool offerWeapons = false;      // a hero's own skills too
  bool ignoreShopUnlocks = true;  // everything counts as unlocked

  void LoadAllPerks();  // the first time; also done before the first use
  void ReloadPerks();

  const QList<Asset<SkillData>>& GetUnlockedWeapons() { return Pools().unlockedWeapons; }
  const QList<Asset<StatPerkData>>& GetUnlockedStatItems() { return Pools().unlockedStatItems; }
  const QList<Asset<StatPerkData>>& GetUnlockedBookItems() { return Pools().unlockedBookItems; }
  const QList<Asset<SkillPerkData>>& GetUnlockedSkillBooks() { return Pools().unlockedSkillBooks; }
  const QList<Asset<SkillPerkData>>& GetAllSkillPerks() { return GetUnlockedSkillBooks(); }
  const QList<Asset<StatPerkData>>& GetUnlockedStatPerks() { return GetUnlockedStatItems(); }

  bool IsItemUnlocked(bool isUnlockedByDefault, const QString& unlockId) const;

  void Awake() override;
  void Start() override { LoadAllPerks(); }

 private:
  PerkManager& Pools() {
    LoadAllPerks();
    return *this;
  }

  QList<Asset<SkillData>> unlockedWeapons;
  QList<Asset<StatPerkData>> unlockedStatItems, unlockedBookItems;
  QList<Asset<SkillPerkData>> unlockedSkillBooks;
  bool isLoaded = false;
};

// The last level of some perks asks for another one.
bool IsEvolutionRequirementMet(const SkillPerkData& perk, const Ref<CharacterEntity>& hero);
bool CanEvolve(const SkillPerkData& perk, const Ref<CharacterEntity>& hero);
bool CanLevelUp(const SkillPerkData& perk, const Ref<CharacterEntity>& hero, int currentLevel);
