// Stands where monsters come from. When one steps out of it, it shakes and sheds leaves.
#pragma once
#include "catalogue.h"
#include "drawable.h"
#include "per_game.h"

class SpawnBush : public Drawable {
 public:
  static inline const PerGame<int> Spawns,
      SpawnsInBush;  // told since there are bushes; those that came out of one

  // Of the nearest to that place, no further off than so many metres.
  static void Rustle(Vector3 at, float maxDistance);

  const Figure* figure = nullptr;
  const char* leaves = "bush_leaves";  // its particles
  float shakeSeconds = .45f, shakeStrength = .09f;

  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  float Squash() const;  // share by which it is wider and lower

  float shakeLeft = 0;  // s
};
