// Whatever hurts: a shot, a blow, a shell, an orb, a blast, a zone on the ground. It comes from the pool of
// effects, is told what it deals, flies by itself and goes back. The peer that fired it deals the damage; on the
// others it is a replica, which is only seen.
#pragma once
#include "body.h"
#include "damage_provider.h"

class CharacterEntity;

// What flies and can be caught by a shield.
class Projectile {
 public:
  virtual ~Projectile() = default;
  virtual Vector3 Velocity() const = 0;
  virtual bool IsBlockableBy(std::optional<int> team) const = 0;  // whose shield it is
  virtual void Block() = 0;                                       // it is gone
};

class DamageEntity : public Component, public Projectile {
 public:
  static constexpr int attackersTeam = -1;

  std::uint64_t HitId = 0;  // another one for each shot that it has been

  // Without an attacker it hurts for a team, or for nobody.
  void Init(const DamageProvider& cfg, const Ref<CharacterEntity>& attacker, Vector3 velocity, bool isReplica,
            int sourceTeamOverride = attackersTeam);
  void SetSourceObject(const Ref<GameObject>& source) { sourceObject = source; }  // who hits, without an attacker
  void SetFacing(Vector3 direction) { facing = FlatDirection(direction); }
  void SetSizeChange(const DamageEntitySizeChange& change);
  void Fall() { body->hasGravity = true; }

  // Lobbed: it hurts nobody until it has landed.
  void BeginTargetedFlight(Vector3 from, Vector3 to, float duration, float arcHeight);
  bool IsInTargetedFlight() const { return flight.has_value(); }
  std::optional<float> FadesIn() const;  // s; none: it is on its way to a point or back, or ends with a blast

  // What is left where something ends. None without a template.
  static Ref<DamageEntity> SpawnArea(const Template* prefab, Vector3 position, const DamageProvider& source,
                                     const SkillLevel& settings, const Ref<CharacterEntity>& attacker,
                                     bool isReplica, int sourceTeamOverride, Vector3 facing);
  void ReturnToPool();

  std::optional<int> SourceTeam() const;  // whom it hurts for; none: for nobody
  Vector3 Velocity() const override { return body->velocity; }
  bool IsBlockableBy(std::optional<int> team) const override;
  void Block() override { ReturnToPool(); }

  void Awake() override;
  void OnEnable() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void Update() override;

 private:
  enum class Way { Ahead, Back, ChainBack };
  struct Flight {
    Vector3 from, to;
    float duration = 0, elapsed = 0, arc = 0;  // s, s, m
  };
  struct Touched {
    const Collider* key = nullptr;  // only compared: in a crowd that is done thousands of times in a step
    Ref<Collider> collider;
    Ref<HitTarget> target;
    double hurtAgain = 0;   // s of the match
    bool isStruck = false;  // a chain strikes each one once
  };

  void Begin(const DamageProvider& provider, const Ref<CharacterEntity>& hero, Vector3 velocity, bool replica,
             int team);

  // What it does by itself
  void Head(Vector3 velocity);
  void FlyToTarget();
  void FlyBack(float speed, float reach);
  void Age();
  void End();  // it leaves what it leaves
  void ChangeSize();

  // Whom it meets
  Ref<HitTarget> TargetOn(const GameObject& object) const;
  Touched* Find(const Collider& collider);
  void Hurt(HitTarget& target);
  DamageHitContext ContextOf(const HitTarget& target) const;

  // What only some can
  void OnChainHit(Touched& struck);
  std::optional<Vector3> FindChainTarget() const;
  void Ricochet();
  bool TryBlock(const GameObject& other);
  void OnProjectileBlocked(Vector3 place, Vector3 incoming);
  void Reflect(Vector3 place, Vector3 incoming);

  Ref<Body> body;
  DamageProvider cfg;  // none: it isn't told yet
  Ref<CharacterEntity> attacker;
  Ref<GameObject> sourceObject;
  int sourceTeamOverride = attackersTeam;
  bool isReplica = false;
  Vector3 start, facing;
  float life = 0;  // s
  Way way = Way::Ahead;
  int chainLeft = 0;
  std::optional<Flight> flight;
  DamageEntitySizeChange sizes;
  float sizing = 0;  // s
  std::vector<Touched> touched;
};
