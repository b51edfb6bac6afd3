// Which way a bot walks: he tries some in his mind for the next second, and takes the one that promises most.
#pragma once
#include <optional>

#include "navigation_mesh.h"
#include "sight.h"

struct Footwork {
  Vector3 place, heading;  // where he is, and where he has been going
  NavigationMesh::Box map;
  float speed = 0;              // m/s
  float caution = 0;            // m that he likes to have between himself and a monster's teeth
  bool dodges = false;          // warnings and shots
  std::optional<Vector3> goal;  // where he would go if there were no monsters
  float eagerness = 0;          // for each m nearer to it; a sure bite weighs about 1
  float habit = .03f;           // what going on as before is worth

  Vector3 BestWay(const Sight& sight) const;  // of length 1, or none: he stands
};
