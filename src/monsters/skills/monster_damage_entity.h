// A monster's shot, or the blast that one leaves. It flies, orbits, bounces or comes back, and ends at the first
// hero or summon. Every peer has its own copy; only that of the one with hit authority hurts.
#pragma once
#include "damage_entity.h"
#include "monster_hit_util.h"
#include "monster_skill.h"

class MonsterDamageEntity : public Component, public Projectile {
 public:
  const Template* explosionPrefab = nullptr;

  // Right after it was taken from the pool of effects.
  void ConfigureFromSkill(const Asset<MonsterSkill>& skill, const Ref<MonsterEntity>& owner, Vector3 velocity);
  void SetOrbitAngle(float degrees) { orbitAngle = degrees; }
  float LifeLeft() const { return life; }  // s

  bool IsBlockableProjectile() const;
  bool IsBlockableBy(std::optional<int>) const override { return IsBlockableProjectile(); }
  Vector3 Velocity() const override { return body->velocity; }
  void Block() override { ReturnToPool(); }

  void Awake() override;
  void OnEnable() override;
  void OnTriggerEnter(Collider& other) override;
  void Update() override;

 private:
  void Orbit();
  void ComeBack();
  void Bounce();
  void Head(Vector3 velocity);
  void Hit(const MonsterHitUtil::Victim& victim);
  void End();  // with its explosion
  void ReturnToPool();

  Ref<Body> body;
  Asset<MonsterSkill> skill;  // none: it isn't told yet
  Ref<MonsterEntity> owner;
  std::uint64_t shotId = 0;
  float damage = 0;
  float life = 0;        // s
  float orbitAngle = 0;  // degrees
  Vector3 start;
  bool isReturning = false;
  bool isBlast = false;  // the wall at which a shot bursts mustn't end its explosion too
};
