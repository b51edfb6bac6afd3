#include "model.h"

#include <algorithm>

namespace {

constexpr float shadowReach = 1.5f;  // m, that a shadow may come into the picture before its figure

}  // namespace

void Model::Awake() {
  if (!animator) animator = object().Find<Animator>();
}

float Model::Height() const { return figure ? figure->height * object().WorldPlace().scale.y : 0; }

void Model::Draw(Picture& picture) const {
  if (!figure) return;
  const Place place = object().DrawnPlace();
  const float size = std::max({place.scale.x, place.scale.y, place.scale.z});
  if (!picture.camera.Sees(place.position, figure->reach * size + shadowReach)) return;
  Paint seen = paint;
  if (flashed > 0) {
    seen.filled = 1 - (1 - paint.filled) * (1 - flashed);
    seen.fill = paint.fill.Mixed(flash, flashed / seen.filled);
  }
  picture.Add(*figure, {place, animator ? animator->PoseOf(*figure) : pose, seen, castsShadow});
  if (figure->kind != Figure::Kind::Moving || !castsShadow) return;
  constexpr float lost = 4;  // m above the ground
  const float nearness = std::clamp(1 - place.position.y / lost, 0.f, 1.f);
  picture.AddShade(place.position, figure->width * place.scale.x * .6f, .5f * nearness * paint.opacity);
}
