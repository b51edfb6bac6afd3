// A hero's basic attack, skills and weapons.
#pragma once
#include <set>

#include "character_data.h"
#include "game_object.h"
#include "perk_data.h"

class CharacterEntity;

// What held skill perks add to attacks.
struct AttackModifiers {
  float DamageMultiplier = 0, CooldownReduction = 0;
  int ExtraProjectiles = 0;
  float AreaMultiplier = 0, SpeedMultiplier = 0, DurationMultiplier = 0, KnockbackMultiplier = 0,
        SizeMultiplier = 1;
  bool Ricochet = false, Pierce = false;
};

class CharacterAttackComponent : public Component {
 public:
  void Initialize(const Asset<CharacterData>& data, const Ref<GameObject>& launch, const Ref<GameObject>& effects);

  // The basic attack. Aims are seen from above; none: at the nearest target.
  void Attack();
  bool AttackManual(Vector3 aim, bool notifyWhenEmpty);  // whether it was fired
  void StopAutoAttack();
  void ResumeAutoAttack();

  AttackControlMode AttackControl() const;
  bool UsesAmmo() const { return AttackControl() == AttackControlMode::ManualWithAmmo; }
  int MaxAmmo() const;
  int CurrentAmmo() const { return currentAmmo < 0 ? MaxAmmo() : currentAmmo; }
  bool HasAmmo() const { return !UsesAmmo() || CurrentAmmo() > 0; }
  float AmmoRechargeProgress() const { return rechargeProgress; }  // 0 … 1
  void RefillAmmo();
  float AttackInterval() const;                 // s
  float ManualAttackCooldownRemaining() const;  // s

  // Skills
  bool CanCastSkill(int index, bool notify) const;
  bool IsSkillReady(int index) const;
  bool UseSkill(int index, const Asset<SkillData>& skill, Vector3 aim);
  float GetSkillCooldownRemaining(int index) const;  // s
  int GetSkillLevelIndex(const Asset<SkillData>& skill) const;

  // Weapons that fire by themselves
  void ApplySkillPerk(const Asset<SkillPerkData>& perk, bool isReplica);
  const QList<Asset<SkillPerkData>>& GetSkillsPerkData() const { return skillsPerkData; }
  void CancelAllSkillPerks();
  void RestartSkillPerks();
  AttackModifiers GetTotalModifiers() const { return {}; }

  void Awake() override;
  void Update() override;

 private:
  Ref<CharacterEntity> characterOwner;
  Asset<CharacterData> characterData;
  Ref<GameObject> launchTransform, effectsTransform;
  QList<Asset<SkillPerkData>> skillsPerkData;
  int currentAmmo = -1;  // never filled
  float rechargeProgress = 0;
  bool attacksByItself = false;
  double nextAttack = 0;  // s of the match
};
