#include "advanced_character_controller_2d.h"

#include <algorithm>

#include "game.h"

void AdvancedCharacterController2D::Awake() {
  body = object().Find<RigidBody>();
  body->hasGravity = false;
  body->movableAxes = {1, 1, 0};
}

void AdvancedCharacterController2D::Move(Vector3 direction) {
  const Vector3 normalized = Normalized(direction);
  moveVelocity = isMovementStopped ? Vector3() : Vector3{normalized.x, normalized.y, 0} * moveSpeed;
}

void AdvancedCharacterController2D::StopMovement(bool allowRotation) {
  isMovementStopped = true;
  canRotateWhileStopped = allowRotation;
}

void AdvancedCharacterController2D::ResumeMovement() { isMovementStopped = canRotateWhileStopped = false; }

void AdvancedCharacterController2D::Dash(Vector3 direction, float speed, float duration) {
  dashVelocity = Normalized({direction.x, direction.z, 0}) * speed;
  dashLeft = duration;
}

void AdvancedCharacterController2D::FixedUpdate() {
  const bool isStopped = isMovementStopped, isDashing = dashLeft > Game::fixedStep / 2;
  body->velocity = isStopped ? Vector3() : isDashing ? dashVelocity : moveVelocity + pushVelocity;
  if (isStopped) return;
  if (isDashing) {
    dashLeft -= Game::fixedStep;
  } else {
    pushVelocity *= 1 - std::clamp(Game::fixedStep * pushForce, 0.f, 1.f);
  }
}
