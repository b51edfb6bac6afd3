// The shards of something wooden: they fly, bounce once, lie and shrink away. They touch nothing.
#pragma once
#include "drawable.h"

class BoxBreakDebris : public Drawable {
 public:
  static constexpr float Gravity = 22;             // m/s²
  static constexpr float heightAboveGround = .3f;  // m, of the centre

  struct Shard {
    Place place;       // in the world
    Vector3 velocity;  // m/s
    Vector3 spin;      // degrees a second about its own axes
    Colour colour;
    bool bounced = false;
  };

  // m, m/s, s. Without colours they are white.
  static void Spawn(Vector3 center, int count, float size, float speed, float lifetime,
                    const std::vector<Colour>& colors);

  const std::vector<Shard>& Shards() const { return shards; }
  float Shrink() const;  // the share of their size that is left

  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  void Move(Shard& shard, float seconds) const;

  std::vector<Shard> shards;
  float age = 0, lifetime = 0;  // s
  float groundY = 0;
};
