// Holds the camera on its object back while the hero nears an edge of the map: more of the picture is field.
#pragma once
#include "component.h"
#include "vector.h"

class EdgeFraming : public Component {
 public:
  Vector3 corner;  // of the map, at its right and back

  float FurthestAside() const;  // m from the middle of the map: the ground ends not far outside that picture

  void Update() override;
};
