// What an enemy of the base throws: straight at something, which it follows, or in a bow to a place. It hurts
// nobody itself: whoever throws it is told of its arrival.
#pragma once
#include "defence_services.h"
#include "drawable.h"
#include "enemy_data.h"

class EnemySpit : public Drawable {
 public:
  // If its target is gone before, it flies on to where that was, and nothing is told.
  static void Launch(const SiegeSpit& spit, const EnemyShot& shot);
  // In so many seconds.
  static void Throw(Vector3 from, Vector3 to, float seconds, const EnemyShot& shot, std::function<void()> onLand);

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
