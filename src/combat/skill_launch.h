// Brings skills into the world: as one shot, a fan or waves of them, lobbed, from above, by a leap, round the
// hero, or as allies.
#pragma once
#include "damage_entity.h"

struct AttackModifiers;

struct SkillLaunch {
  Asset<SkillData> skill;
  Ref<GameObject> attackTransform;     // where it starts
  Vector3 direction;                   // none: as the attacker looks
  Ref<CharacterEntity> attacker;       // may be missing
  bool isReplica = false;              // another peer deals the damage
  std::optional<Vector3> origin = {};  // in place of the transform's
  int levelIndex = -1;                 // from 0; below: as high as the attacker has it
  float aimFraction = 1;               // of the skill's range
};
void LaunchDamage(SkillLaunch launch);

// The same for basic attacks that a weapon lets go when its swing is there.
void ExecuteActualDamage(SkillLaunch launch, const Ref<GameObject>& target, const AttackModifiers& mods);

// Weapons that do so. On the attacker's object.
class AttackSequence {
 public:
  virtual ~AttackSequence() = default;
  virtual void InitiateAttackSequence(const Asset<SkillData>& skill, const Ref<CharacterEntity>& attacker,
                                      Vector3 direction) = 0;
};

// What skills, perks and allies fire in the same way.
struct Shot {
  const Template* prefab = nullptr;
  DamageProvider provider;
  Ref<CharacterEntity> attacker;
  DamageEntitySizeChange sizeChange = {};
  bool isReplica = false;

  // Flies on, or hangs on the attacker's model as a blow does.
  Ref<DamageEntity> Fire(Vector3 origin, Vector3 direction, float speed, bool melee = false) const;

  // Lands `distance` m away: lobbed as high as `height`, or falling from there.
  Ref<DamageEntity> Lob(Vector3 origin, Vector3 direction, float distance, float flightTime, float height,
                        bool fromAbove) const;
};

// The template of that name, if it has one. Throws where nobody has it.
const Template* ShotTemplate(const TemplateName& name);

// Angles to both sides, in degrees: 0, 15, -15, 30 …, or those that are given.
std::vector<float> GenerateShotAngles(const ShotWave& wave);
