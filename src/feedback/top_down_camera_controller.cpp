#include "top_down_camera_controller.h"

#include "current_run.h"
#include "game.h"
#include "sounds.h"

namespace {

constexpr double targetCheckInterval = .25;  // s of real time

}  // namespace

void TopDownCameraController::Awake() {
  if (*Singleton && *Singleton != Ref(*this)) return Destroy(object());
  *Singleton = *this;
  view = object().Find<CameraView>();
  view->widening = 1;
}

void TopDownCameraController::LateUpdate() {
  CheckTarget();
  if (target) FollowTarget();
  sounds->listenerPosition = object().Position();
  UpdateShake();
}

void TopDownCameraController::CheckTarget() {
  if (real().now < nextTargetCheck) return;
  nextTargetCheck = real().now + targetCheckInterval;
  if (target && target->IsActive() && !currentRun->IsForeignHero(*target)) return;
  const Ref<GameObject> ownHero = currentRun->OwnHero();
  if (!ownHero || ownHero == target) return;
  if (!target) object().SetPosition(ownHero->Position() + targetOffset);
  target = ownHero;
}

Vector3 TopDownCameraController::LookAheadOffset() const {
  const float yaw = Radians(view->camera.yaw);
  return targetOffset + Vector3{std::sin(yaw), 0, std::cos(yaw)} * framingAhead;
}

Vector3 TopDownCameraController::SidewaysOffset() const { return view->camera.Right() * lateralViewAngle; }
Vector3 TopDownCameraController::GoalLookAtPoint() const {
  return target->Position() + LookAheadOffset() + SidewaysOffset();
}

void TopDownCameraController::TakeOverCamera() {
  view->camera.target = SidewaysOffset();
  object().SetPosition(GoalLookAtPoint() - SidewaysOffset());
  SetEnabled(true);
}

void TopDownCameraController::FollowTarget() {
  const Vector3 goal = target->Position() + LookAheadOffset(), from = object().Position();
  const float fraction = smoothFollow ? std::clamp(followSmoothing * time().delta, 0.f, 1.f) : 1;
  object().SetPosition(from + (goal - from) * fraction);
}

float TopDownCameraController::ShakeStrength() const {
  return IsShaking() ? shakeAmplitude * shakeRemaining / shakeTotal : 0;
}

void TopDownCameraController::TriggerCameraShake(float intensity, float duration) {
  if (!(intensity > 0) || !(duration > 0) || intensity < ShakeStrength()) return;
  shakeAmplitude = intensity;
  shakeTotal = shakeRemaining = duration;
}

void TopDownCameraController::UpdateShake() {
  Vector3 direction{1, 1, 1};
  while (Length(direction) > 1) {
    std::uniform_real_distribution<float> any(-1, 1);
    direction = {any(random), any(random), any(random)};
  }
  view->camera.target = SidewaysOffset() + Vector3{direction.x, direction.y, 0} * ShakeStrength();
  shakeRemaining -= real().delta;
}
