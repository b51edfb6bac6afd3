// What flies from a turret, or from an ally of the base: homing on a monster, or in an arc to a place. It hurts
// nobody itself: whoever fires it is told of its arrival.
#pragma once
#include <functional>

#include "drawable.h"

class MonsterEntity;

enum class ProjectileLook { Egg, Fireball, IceShard, Slime, Spark, Cannonball, Bomb };

class TurretProjectile : public Drawable {
 public:
  using Hit = std::function<void(const Ref<MonsterEntity>&)>;
  using Landing = std::function<void(Vector3)>;

  // If its target is gone before, it flies on to where that was, and nothing is told.
  static Ref<TurretProjectile> Homing(Vector3 from, const Ref<MonsterEntity>& target, float speed,
                                      ProjectileLook look, const Hit& hit);
  static Ref<TurretProjectile> Lob(Vector3 from, Vector3 to, float seconds, ProjectileLook look,
                                   const Landing& land);
  static Vector3 AimPoint(const MonsterEntity& monster);  // the middle of its figure

  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  static Ref<TurretProjectile> Launch(Vector3 from, Vector3 to, ProjectileLook look);
  void Home();
  void FlyArc();
  void LeaveWake();

  ProjectileLook look = ProjectileLook::Egg;
  Vector3 start, end, way;
  float speed = 0;     // m/s, if it homes
  float flight = 0;    // s, if it is lobbed
  float elapsed = 0;   // s
  float nextWake = 0;  // s of its flight
  Ref<MonsterEntity> target;
  Hit onHit;
  Landing onLand;
};
