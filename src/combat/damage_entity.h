// Whatever hurts: a shot, a blow, a shell, an orb, a blast, a zone on the ground. It comes from the pool of
// effects, is told what it deals, flies by itself, and goes back. The peer that fired it deals the damage; on the
// others it is a replica that is only seen.
#pragma once
#include "body.h"
#include "damage_provider.h"

class CharacterEntity;

// What flies and can be caught by a shield.
class Projectile {
 public:
  virtual ~Projectile() = default;
  virtual Vector3 Velocity() const = 0;
  virtual bool IsBlockableBy(std::optional<int> team) const = 0;  // by what belongs to that team
  virtual void Block() = 0;                                       // it is gone
};

class DamageEntity : public Component, public Projectile {
 public:
  static constexpr int anyTeam = -1;  // the attacker's, if there is one

  std::uint64_t HitId = 0;  // another one for each shot that it has been

  void Init(const DamageProvider& cfg, const Ref<CharacterEntity>& attacker, Vector3 velocity, bool isReplica,
            int sourceTeamOverride = anyTeam);
  void SetSourceObject(const Ref<GameObject>& source) { sourceObject = source; }  // who hits, without an attacker
  void SetFacing(Vector3 facing);
  void SetSizeChange(const DamageEntitySizeChange& change);

  // Lobbed: it hurts nobody before it has landed.
  void BeginTargetedFlight(Vector3 from, Vector3 to, float duration, float arcHeight);
  bool IsInTargetedFlight() const { return flight.has_value(); }

  // What is left where something ends: it deals the same damage for as long as its settings say.
  static Ref<DamageEntity> SpawnArea(const Template* prefab, Vector3 position, const DamageProvider& source,
                                     const SkillLevel& settings, const Ref<CharacterEntity>& attacker,
                                     bool isReplica, int sourceTeamOverride, Vector3 facing);
  void ReturnToPool();

  Vector3 Velocity() const override { return body->velocity; }
  bool IsBlockableBy(std::optional<int> team) const override;
  void Block() override { ReturnToPool(); }

  void Awake() override;
  void OnEnable() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void Update() override;

 private:
  struct Flight {
    Vector3 from, to;
    float duration = 0, elapsed = 0, arc = 0;  // s, s, m
  };
  struct Touched {
    Ref<Collider> collider;
    Ref<HitTarget> target;
    double hurtAgain = 0;   // s of the match
    bool isStruck = false;  // by a chain: once is enough
  };

  std::optional<int> SourceTeam() const;
  Ref<HitTarget> TargetOn(const GameObject& object) const;
  void Hurt(HitTarget& target);
  DamageHitContext HitContext(const GameObject& target) const;

  void Fly();
  void FlyBack(float speed, float reach);
  void Age();
  void Explode();
  void End();

  void OnChainHit(Touched& struck);
  Ref<HitTarget> FindChainTarget() const;
  void Ricochet();
  bool TryBlock(const GameObject& other);
  void OnProjectileBlocked(Vector3 place, Vector3 incoming);
  Task<> ChangeSize(DamageEntitySizeChange change, Stop);

  Ref<Body> body;
  DamageProvider cfg;  // none: it isn't told yet
  Ref<CharacterEntity> attacker;
  Ref<GameObject> sourceObject;
  int sourceTeamOverride = anyTeam;
  bool isReplica = false;
  float life = 0;  // s
  Vector3 start;
  bool isReturning = false;  // to the attacker
  int chainLeft = -1;        // below 0: it doesn't chain
  std::optional<Flight> flight;
  Vector3 facing;  // zero: as it is turned
  std::vector<Touched> touched;
  std::optional<Stop> sizeChange;
};

// Lets the colliders below it feel only for a moment after it appears: a blow, not a zone.
class DamageWindow : public Component {
 public:
  float activeSeconds = .2f;

  void OnEnable() override;
  void Update() override;

 private:
  void SetOpen(bool open);

  bool isOpen = false;
  float elapsed = 0;  // s
};
