// What shoots in the base: it stands on the object of a `PlacedStructure`, whose numbers it fights by. It aims at
// the monster that is nearest to the core and stays with it for as long as it can be hit. A ruin rests.
//
// Its attacks stand in turret_attacks.cpp, what its element does in turret_elements.cpp.
#pragma once
#include "arrow_elements.h"
#include "events.h"
#include "game_object.h"
#include "per_game.h"
#include "structure_stats.h"
#include "turret_targeting.h"
#include "vector.h"

class MonsterEntity;
class PlacedStructure;

class Turret : public Component {
 public:
  using Monster = Ref<MonsterEntity>;

  // Of each hit: the health that the monster has left, and what the hit took of it.
  static inline const PerGame<Event<Ref<Turret>, Monster, float>> AnyHit, AnyHitDealt;
  Event<Ref<Turret>> Fired;

  static std::vector<Ref<Turret>> All();  // that stand, the oldest first

  const Ref<PlacedStructure>& Structure() const { return structure; }
  const Monster& Target() const { return target; }

  TurretRole Role() const;
  float Damage() const;
  float Range() const;       // m
  float AttackRate() const;  // a second
  float SplashRadius() const;
  float SlowFraction() const;
  int TargetCount() const;
  float BindSeconds() const;
  bool HitsFlying() const { return TurretTargeting::CanHitFlying(Role()); }
  float ReloadFraction() const;  // 0 after a shot, 1 when it is ready

  // So far.
  struct Tally {
    int Shots = 0, Hits = 0, Kills = 0, Dodges = 0, ElementalHits = 0, ChainHits = 0, Binds = 0;
    int LastAreaHits = 0;
    float DamageDealt = 0;  // as it was meant, also where less was left
  };
  const Tally& Counted() const { return tally; }

  // All that it hurts it hurts here. It draws the monster's anger.
  void Hit(const Monster& monster, float damage);

  void Awake() override;
  void Update() override;
  void OnDisable() override { target = {}; }

 private:
  float Stat(StructureStat stat) const;
  bool FindsTarget();
  float AimAt(Vector3 point) const;  // degrees of its head
  void TurnHeadTowards(Vector3 point);
  Vector3 Muzzle() const;
  void Attack();

  void FireVolley();
  void ShootAt(const Monster& monster);
  void Arrive(const Monster& monster, float damage);
  void Strike();
  void LobBomb();
  void BurstBomb(Vector3 place, const Monster& meant, float damage, float radius, float slow);
  void LobShell();
  void SendPulse();
  void BindTarget();
  struct Throw {
    Vector3 from, to;
    float seconds;
  };
  Throw ThrowAt(const Monster& monster, float leastSeconds) const;

  void ApplyElement(const Monster& monster, float damage);
  void Chain(const Monster& from, float damage);

  Ref<PlacedStructure> structure;
  Monster target;
  TurretCooldown cooldown;
  std::vector<int> inArea;  // the places of all whom a support turret reaches, in the scan of this frame
  Tally tally;
};
