#include "push_sensor.h"

#include <algorithm>
#include <optional>

#include "game.h"
#include "model.h"
#include "run_layers.h"

void FitColliderToChildren(BoxCollider& collider) {
  const Transform colliderTransform = collider.object().WorldTransform();
  std::optional<Bounds> bounds;
  const auto include = [&](Vector3 point) {
    if (!bounds) bounds = {point, point};
    auto& [low, high] = *bounds;
    low = {std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)};
  };
  for (const Ref<Model>& model : collider.object().FindAllInSubtree<Model>()) {
    if (!model->figure) continue;
    const Transform transform = colliderTransform.ToLocal(model->object().WorldTransform());
    for (const FigureSegment& segment : model->figure->segments) {
      for (const Vertex& vertex : segment.mesh.vertices)
        include(transform.FromLocal(segment.joint + vertex.position));
    }
  }
  if (!bounds) return;
  collider.center = bounds->Middle();
  collider.size = bounds->Size();
}

// The sensor is on an object of its own, since it is in another layer than the solid collider.
Ref<BoxCollider> CreateSensorCollider(const BoxCollider& solid, Vector3 padding) {
  Game::Current().physics.EnableTriggers(layers::sensors, layers::monsters);
  Game::Current().physics.EnableTriggers(layers::sensors, layers::heroes);
  const Ref<GameObject> object = GameObject::CreateInactive("sensor");
  object->layer = layers::sensors;
  object->SetParent(solid.object());
  const auto sensor = object->Add<BoxCollider>();
  sensor->isTrigger = true;
  sensor->center = solid.center;
  sensor->size = solid.size + padding;
  object->SetActive(true);
  return sensor;
}
