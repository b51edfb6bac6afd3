#include "edge_framing.h"

#include <algorithm>
#include <cmath>

#include "top_down_camera_controller.h"

namespace {

// m by which a hero at the edge is off the middle. Any more, and the corners of the screen would cover him.
constexpr Vector3 most{4, 0, 1.8f};

// Near the edge the camera goes half as fast as he does.
float HeldBack(float hero, float edge, float limit) {
  return -std::copysign(std::clamp(limit - (edge - std::abs(hero)) / 2, 0.f, limit), hero);
}

}  // namespace

float EdgeFraming::FurthestAside() const { return std::max(corner.x - most.x, 0.f); }

void EdgeFraming::Update() {
  const auto camera = object().Find<TopDownCameraController>();
  if (!camera->Target()) return;
  const Vector3 hero = camera->Target()->Position();
  camera->targetOffset = {HeldBack(hero.x, corner.x, most.x), 0, HeldBack(hero.z, corner.z, most.z)};
}
