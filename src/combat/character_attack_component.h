// A hero's basic attack: by itself at the nearest target in reach, or by hand, also with few shots that come back.
#pragma once
#include "attack_modifiers.h"
#include "character_data.h"
#include "game_object.h"
#include "perk_data.h"

class CharacterEntity;

class CharacterAttackComponent : public Component {
 public:
  void Initialize(const Asset<CharacterData>& data);

  void Attack();                                         // at the nearest target
  bool AttackManual(Vector3 aim, bool notifyWhenEmpty);  // without an aim, too; says whether it was fired
  void StopAutoAttack() { attacksByItself = false; }
  void ResumeAutoAttack() { attacksByItself = true; }
  Ref<GameObject> FindNearestTarget() const;

  AttackControlMode AttackControl() const;
  float AttackInterval() const;                 // s
  float ManualAttackCooldownRemaining() const;  // s

  bool UsesAmmo() const { return AttackControl() == AttackControlMode::ManualWithAmmo; }
  int MaxAmmo() const;
  int CurrentAmmo() const { return currentAmmo; }
  bool HasAmmo() const { return !UsesAmmo() || currentAmmo > 0; }
  float AmmoRechargeProgress() const { return rechargeProgress; }  // 0 … 1
  void RefillAmmo();

  // Skills
  bool CanCastSkill(int /*index*/, bool /*notify*/) const { return false; }
  bool IsSkillReady(int /*index*/) const { return false; }
  bool UseSkill(int /*index*/, const Asset<SkillData>&, Vector3 /*aim*/) { return false; }
  float GetSkillCooldownRemaining(int /*index*/) const { return 0; }  // s
  int GetSkillLevelIndex(const Asset<SkillData>& skill) const;

  // Weapons that fire by themselves
  void ApplySkillPerk(const Asset<SkillPerkData>& perk, bool isReplica);
  const QList<Asset<SkillPerkData>>& GetSkillsPerkData() const { return skillsPerkData; }
  void CancelAllSkillPerks() {}
  void RestartSkillPerks() {}
  AttackModifiers GetTotalModifiers() const { return {}; }

  void Awake() override;
  void Update() override;

 private:
  bool CanAttack() const;
  void Fire(Vector3 direction);
  Task<> Launch(Vector3 direction);
  void Strike(Vector3 direction, const SkillLevel& level);
  void Recharge();
  void PublishAmmo();

  Ref<CharacterEntity> characterOwner;
  Asset<CharacterData> characterData;
  QList<Asset<SkillPerkData>> skillsPerkData;
  bool attacksByItself = false;
  double nextAttack = 0, nextDenial = 0;  // s of the match
  int currentAmmo = 0;
  float rechargeProgress = 0;
};
