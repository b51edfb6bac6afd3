// What a shot, a blow or a blast deals, and how it flies and ends. Whoever launches one says it here; the damage
// object knows nothing of skills, perks or allies.
#pragma once
#include "hit_target.h"
#include "skill_data.h"

class CharacterEntity;
class Template;

// One hit, for what it does besides hurting.
struct DamageHitContext {
  DamageHitContext(Vector3 statusOrigin, Vector3 entityPosition, const Ref<CharacterEntity>& attacker,
                   Vector3 entityForward);

  Vector3 StatusOrigin;           // it pushes away from there
  Vector3 EntityPosition;         // of the damage object
  Ref<CharacterEntity> Attacker;  // may be missing
  Vector3 EntityForward;          // on the ground; zero: none
};

// Which hit it is, so that a target can drop repeats.
struct HitSource {
  Ref<GameObject> attacker;
  std::uint64_t hitId = 0;
};

struct IDamageProvider {
  float BaseDamage = 0;
  float AttackerDamageRate = 0;  // share of the attacker's damage that comes on top
  float LifeTime = 0;            // s; 0: as long as its way takes
  bool CanCrit = false;
  Asset<CharacterTypeData> ElementalType;
  bool HealsAttacker = true;  // by his own leech
  float SkillLeechRate = 0;   // and by so much of the damage

  bool IsOrbital = false;  // somebody else moves it
  bool IsBoomerang = false;
  float MaxDistance = 0;    // m, until a boomerang turns
  bool IsRicochet = false;  // bounces off walls
  bool DestroyOnHit = false;
  const Template* ExplodePrefab = nullptr;  // what it leaves where it ends
  SkillLevel ExplodePrefabSettings;

  EffectName HitEffect;
  SoundName HitAudio;
  bool PushFromEntity = false;  // in place of the attacker

  int ChainBounces = 0;       // to so many more targets
  float ChainRange = 0;       // m
  bool ChainReturns = false;  // to the attacker

  bool BlocksProjectiles = false;
  const Template* ReflectPrefab = nullptr;  // what it sends back
  float ReflectSpeed = 0;                   // m/s; 0: as fast as it came
  EffectName BlockEffect;
  SoundName BlockAudio;

  virtual ~IDamageProvider() = default;
  virtual void ApplyExtraEffects(const DamageHitContext&, HitTarget&, const HitSource&) const {}
};
using DamageProvider = std::shared_ptr<const IDamageProvider>;

// A hero's skill. Replicas of all these hurt nobody.
struct SkillDamageProvider : IDamageProvider {
  SkillDamageProvider(const Asset<SkillData>& skill, const SkillLevel& level, bool isReplica);
  void ApplyExtraEffects(const DamageHitContext& hit, HitTarget& target, const HitSource& source) const override;

 private:
  Asset<SkillData> skill;
};

// A perk that fires by itself; its level is counted from 0.
struct SkillPerkDamageProvider : IDamageProvider {
  SkillPerkDamageProvider(const Asset<SkillPerkData>& perk, int level, bool isReplica);
  void ApplyExtraEffects(const DamageHitContext& hit, HitTarget& target, const HitSource& source) const override;

 private:
  Asset<SkillPerkData> perk;
};

// A shot of an ally.
struct SummonDamageProvider : IDamageProvider {
  SummonDamageProvider(float baseDamage, bool canCrit, float lifeTime, float maxDistance,
                       const EffectName& hitEffect, const SoundName& hitAudio, float slowPercent,
                       float slowDuration, const Template* explosion, float explosionLifetime);
  void ApplyExtraEffects(const DamageHitContext& hit, HitTarget& target, const HitSource& source) const override;

 private:
  float slowPercent, slowDuration;
};
