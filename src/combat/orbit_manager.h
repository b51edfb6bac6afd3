// Lets damage objects circle a hero. It is gone when they are, or he is.
#pragma once
#include "skill_launch.h"

class OrbitManager : public Component {
 public:
  struct Orbit {
    int count = 1;
    float distance = 5;    // m
    float speed = 90;      // degrees/s
    float lifeTime = 0;    // s; 0: as long as the orbs live
    float startAngle = 0;  // degrees
  };
  static void Launch(const Shot& orb, const Orbit& orbit);

  void Update() override;

 private:
  struct Orb {
    Ref<DamageEntity> entity;
    std::uint64_t hitId = 0;  // another one: the pool has given it to somebody else
    float angle = 0;          // degrees
  };

  void Place(const Orb& orb) const;

  Ref<GameObject> target;
  Orbit orbit;
  std::vector<Orb> orbs;
  float elapsed = 0;  // s
};
