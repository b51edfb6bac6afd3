// Where each prop of a scenery stands. The same on every machine.
#pragma once
#include "scenery.h"

struct PlacedProp {
  Asset<PropKind> kind;
  Place place;
  float brightness = 1;
};

// A disc on which nothing is scattered.
struct Clearing {
  Vector3 middle;
  float radius;  // m
};

std::vector<PlacedProp> LayOut(const Scenery& scenery, const GroundPlan& ground,
                               const std::vector<Clearing>& clearings = {});
