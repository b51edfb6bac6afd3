// What monsters need of the defence of a base, which comes later in the map. In other runs nobody fills it in, and
// they go for the heroes alone.
#pragma once
#include <functional>
#include <span>

#include "asset.h"
#include "enemy_archetype.h"
#include "game_object.h"
#include "per_game.h"
#include "provided.h"

class MonsterEntity;
struct MonsterData;

// What the heroes defend. It hurts itself by those who stand at it and say `IsTargetingCore()`.
class DefendedCore {
 public:
  virtual ~DefendedCore() = default;
  virtual GameObject& CoreObject() const = 0;
  virtual bool IsAlive() const = 0;
  virtual Vector3 Center() const = 0;
  virtual float FootprintRadius() const = 0;    // m
  virtual float PlayerAggroRadius() const = 0;  // m: a hero who comes so near to a monster draws it away
  virtual Vector3 ApproachPoint(Vector3 from) const = 0;
  virtual void ReceiveDamage(float amount) = 0;
};

// What they have built. It hurts itself by its attackers' `StructureContactDamage()`.
class DefendedStructure {
 public:
  virtual ~DefendedStructure() = default;
  virtual GameObject& StructureObject() const = 0;
  virtual bool IsAlive() const = 0;
  virtual float FootprintRadius() const = 0;  // m
  virtual Vector3 ApproachPoint(Vector3 from) const = 0;
  virtual float DistanceToEdge(Vector3 from) const = 0;
  virtual void AddAttacker(MonsterEntity& monster) = 0;
  virtual void RemoveAttacker(MonsterEntity& monster) = 0;
  virtual bool ReceiveDamage(float amount, const Ref<MonsterEntity>& attacker) = 0;  // true if it falls
};

class DefendingTurret {
 public:
  virtual ~DefendingTurret() = default;
  virtual Ref<DefendedStructure> Structure() const = 0;
};

// How a monster lays siege. It stands on the monster's object.
class SiegeTraits {
 public:
  virtual ~SiegeTraits() = default;

  EnemyArchetype archetype = EnemyArchetype::Basic;
  float structureDamageMultiplier = 1;
  float attackRange = 0;      // m to the edge of what a ranged one spits at
  float projectileSpeed = 0;  // m/s
  float flyHeight = 0;        // m

  bool IsFlying() const { return archetype == EnemyArchetype::Flying; }
};

// Of one that rams structures. On the monster's object.
class SiegeCharge {
 public:
  virtual ~SiegeCharge() = default;
  virtual bool IsCharging() const = 0;

  float structureImpactMultiplier = 1;
};

struct SiegeSpit {
  Vector3 start;
  Ref<GameObject> target;
  Vector3 aimOffset;  // from the target's place
  float speed = 0;    // m/s
  std::function<void()> onHit;
};

struct Defence {
  virtual ~Defence() = default;

  // How hard the night is.
  virtual float HealthMultiplier(bool /*finalBoss*/) const { return 1; }
  virtual float ToAvatar(float damage, bool /*finalBoss*/) const { return damage; }
  virtual float ToBase(float damage, bool /*finalBoss*/) const { return damage; }

  // What stands in the arena.
  virtual float ArenaHeight() const { return 0; }  // m, of its middle
  virtual Ref<DefendedCore> Core() const { return {}; }
  virtual std::span<const Ref<DefendingTurret>> Turrets() const { return {}; }
  virtual bool HasStructures() const { return false; }
  virtual int LayoutVersion() const { return 0; }  // another one whenever they change
  virtual Ref<DefendedStructure> FindBlocker(Vector3 /*near*/, float /*m at most*/) const { return {}; }

  // What it adds to monsters.
  virtual void Equip(GameObject&, const Asset<MonsterData>&) {}             // one that has just been assembled
  virtual Ref<GameObject> VictimOfConfusion(MonsterEntity&) { return {}; }  // none: it isn't confused
  virtual void LaunchSpit(MonsterEntity&, SiegeSpit) {}                     // in that monster's look
};
inline const PerGame<Provided<Defence>> defence;
