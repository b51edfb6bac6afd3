#include "core_orbit_camera.h"

#include "build_overview.h"
#include "camera_outputs.h"
#include "day_night_cycle.h"
#include "incubator_core.h"

CoreOrbitCamera::Orbit CoreOrbitCamera::Request(float coreScreenX) {
  auto orbit = std::make_shared<const float>(coreScreenX);
  if (const Ref<CoreOrbitCamera>& camera = *Active) camera->orbits.push_back(orbit);
  return orbit;
}

bool CoreOrbitCamera::WantsCamera() const {
  if (!*IncubatorCore::Active) return false;
  const Ref<DayNightCycle>& cycle = *DayNightCycle::Active;
  return (cycle && cycle->State && cycle->State->IsOver()) ||
         std::ranges::any_of(orbits, [](const auto& one) { return !one.expired(); });
}

float CoreOrbitCamera::BlendSeconds() const { return CameraOrbit::BlendSeconds; }

float CoreOrbitCamera::RequestedCoreScreenX() const {
  for (auto iterator = orbits.rbegin(); iterator != orbits.rend(); ++iterator)
    if (const Orbit orbit = iterator->lock()) return *orbit;
  return .5f;
}

CameraPose CoreOrbitCamera::NextPose(const CameraPose& followPose) {
  constexpr float speed = 4;  // 1/s, at which the core makes room for a menu
  std::erase_if(orbits, [](const auto& one) { return one.expired(); });
  yaw += CameraOrbit::DegreesPerSecond * real().delta;
  coreScreenX = std::lerp(coreScreenX, RequestedCoreScreenX(), std::min(1.f, speed * real().delta));
  Camera camera = CameraView::Named()->camera;
  camera.yaw = yaw;
  const float height = followPose.visibleHeight * CameraOrbit::DistanceFactor;
  const Vector3 offset = camera.Right() * ((.5f - coreScreenX) * height * camera.aspect);
  return {height, followPose.pitch - CameraOrbit::PitchBelowGameplay, yaw,
          (*IncubatorCore::Active)->Center() + offset};
}
