#include "scenery_footprints.h"

#include "run_layers.h"

namespace {

// True for houses, trees and ponds, but not for what players build: that can be destroyed.
bool IsScenery(const Collider& collider) {
  return collider.isFixed && (collider.object().tag == "Wall" || collider.object().layer == layers::water);
}

Footprint FootprintOf(const Shape& shape, GroundPoint position) {
  if (shape.kind != Shape::Box) return {position, shape.size.x};
  const Vector3 along = shape.rotation * Vector3{1, 0, 0};
  return Footprint::Box(position, shape.size.x, shape.size.z, std::atan2(along.z, along.x));
}

}  // namespace

std::vector<Footprint> SceneryFootprints(const ArenaRings& arena, float radius) {
  std::vector<Footprint> all;
  Game::Current().world.ForEach<Collider>([&](const Collider& collider) {
    if (!IsScenery(collider)) return;
    const Shape shape = collider.WorldShape();
    const Footprint footprint = FootprintOf(shape, arena.ToOffset(shape.position));
    if (footprint.DistanceTo({}) < radius) all.push_back(footprint);
  });
  return all;
}
