// A part of a building or fence that changes where walkers can go, for as long as it stands still.
#pragma once
#include "component.h"
#include "navigation_mesh.h"

class Obstacle : public Component {
 public:
  Vector3 middle{0, .5f, 0}, size{1, 1, 1};            // m, as its object sees them
  bool round = false;                                  // an upright cylinder instead of a box
  NavigationMesh::Area area = NavigationMesh::Closed;  // what the ground is meanwhile

 private:
  friend class Crowd;

  Place before;
};
