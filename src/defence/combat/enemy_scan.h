// All monsters of a run as they are in this frame, gathered once for all who look for some.
#pragma once
#include "monster_entity.h"
#include "turret_targeting.h"

inline GroundPoint GroundOf(Vector3 place) { return {place.x, place.z}; }

class EnemyScan {
 public:
  static const EnemyScan& Current();

  // One describes the other. The dead are among them until their bodies are gone.
  std::vector<Ref<MonsterEntity>> Monsters;
  std::vector<TurretCandidate> Candidates;

  int IndexOf(const Ref<MonsterEntity>& monster) const;  // -1 for one that isn't there

  // Whoever stands in that disc and lives.
  std::vector<Ref<MonsterEntity>> Within(Vector3 middle, float radius, bool flyersToo) const;

 private:
  void Rebuild();

  long frame = -1;
};
