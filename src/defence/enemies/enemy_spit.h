// What an enemy of the base throws: straight at something, which it follows, or in a bow to a place. It hurts
// nobody itself: whoever throws it is told of its arrival. Of what a hero's shield catches nobody is.
#pragma once
#include "damage_entity.h"
#include "defence_services.h"
#include "drawable.h"
#include "enemy_data.h"

class EnemySpit : public Drawable, public Projectile {
 public:
  // If its target is gone before, it flies on to where that was, and nothing is told.
  static void Launch(const SiegeSpit& spit, const EnemyShot& shot);
  // In so many seconds.
  static void Throw(Vector3 from, Vector3 to, float seconds, const EnemyShot& shot, std::function<void()> onLand);

  Vector3 Velocity() const override { return Normalized(way) * std::max(spit.speed, 1.f); }
  bool IsBlockableBy(std::optional<int>) const override { return true; }
  void Block() override { Destroy(object()); }

  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  static Ref<EnemySpit> Make(Vector3 from, const EnemyShot& shot);
  void Home();
  void FlyBow();
  void Arrive(bool hits);

  SiegeSpit spit;
  EnemyShot shot;
  Vector3 end, way;
  float flight = 0, elapsed = 0;  // s; above 0: it is thrown
};
