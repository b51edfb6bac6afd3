// Carries the spawn areas along with the heroes, so that on a wide map monsters come from all sides, from just out
// of sight. An area that would be off the map lies on the hero's other side, one that would lie on a friend goes
// elsewhere.
#pragma once
#include <vector>

#include "component.h"
#include "vector.h"

class SpawnRing : public Component {
 public:
  struct Area {
    Ref<GameObject> object;
    Vector3 fromHero;  // m
  };

  std::vector<Area> areas;  // the heroes take them in turn
  Vector3 corner;           // of the map, from its middle

  void Update() override;

 private:
  void Carry(const Area& area, std::size_t turn, const std::vector<Ref<GameObject>>& heroes) const;

  double due = 0;  // s of the match
};
