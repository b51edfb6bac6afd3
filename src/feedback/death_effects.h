// For the moment of a death: an effect at its place and a splat over the whole view, or a burst into cubes.
#pragma once
#include "drawable.h"
#include "template.h"

class DeathEffects : public Drawable {
 public:
  struct Splat {
    QString sprite;   // a picture; none: a soft blot
    float size = 1;   // times the view's height
    float scale = 1;  // on top of that, while it grows
    float opacity = 0;
  };

  static inline const PerGame<Ref<DeathEffects>> Instance;  // the last one made

  const Template* deathVfxPrefab = nullptr;
  std::optional<Splat> splashImage = Splat();

  // Ends `duration` s of real time after the splat is full. That stays until it is reset.
  Task<> PlayDeathSequence(Vector3 playerPosition, float duration);
  void ResetSplash();
  static QImage CreateProceduralSplat();

  void Awake() override;
  void Draw(Picture& picture) const override;
};

// Its object bursts into tumbling cubes when it starts, and is gone a second after them.
class SimpleDebrisExplosion : public Component {
 public:
  Paint debrisMaterial;
  int debrisCount = 10;
  Vector3 debrisScale{.2f, .2f, .2f};                                  // m
  float explosionForce = 10, explosionRadius = 2, upwardModifier = 1;  // kg m/s, m, m
  float lifeTime = 3;                                                  // s

  void Explode();
  void Start() override { Explode(); }

 private:
  void SpawnDebrisPiece() const;
};
