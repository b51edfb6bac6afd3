#include "perk_projectile_visual.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float growTime = .08f, shrinkTime = .1f;  // s
constexpr float firstSize = .5f, lastSize = .1f;    // fractions of `size`

}  // namespace

void PerkProjectileVisual::OnEnable() {
  age = 0;
  UpdateTransform();
}

void PerkProjectileVisual::Update() {
  age += gameplay().delta;
  UpdateTransform();
}

void PerkProjectileVisual::UpdateTransform() {
  const float come = std::min(age / growTime, 1.f);
  const float left = std::clamp(shot->RemainingLifetime().value_or(shrinkTime) / shrinkTime, 0.f, 1.f);
  const float scale = std::lerp(firstSize, 1.f, come) * std::lerp(lastSize, 1.f, left);
  object().local = {entry * (1 - come), Rotation::About(spinAxis, Radians(spinSpeed * age)),
                    Vector3{1, 1, 1} * (size * scale)};
}
