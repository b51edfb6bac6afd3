#include "hit_animation_tween.h"

#include "ease.h"
#include "game.h"

using enum HitAnimationType;

void HitAnimationTween::Awake() {
  if (!targetTransform) targetTransform = object();
  originalScale = targetTransform->local.scale;
  originalPosition = targetTransform->local.position;
}

float HitAnimationTween::Duration() const {
  if (hitAnimationType == SlimeBounce) return 2.8f * slimeDuration;
  return hitAnimationType == Shake ? animationDuration / 2 : animationDuration;
}

void HitAnimationTween::PlayHitAnimation() {
  if (isAnimating || hitAnimationType == None || !IsRunning() || !(Duration() > 0)) return;
  const Vector3 direction = game().random.InDisc();
  push = Vector3{direction.x, direction.z, 0} * shakeStrength;
  begun = time().now;
  isAnimating = true;
}

void HitAnimationTween::Update() {
  if (!isAnimating) return;
  const float progress = float(time().now - begun) / Duration();
  if (progress < 1 && targetTransform) return ApplyProgress(progress);
  StopAnimation();
}

void HitAnimationTween::ApplyProgress(float progress) {
  GameObject& moved = *targetTransform;
  const float there = 1 - std::abs(2 * progress - 1);  // rises to 1 and falls back to 0
  if (hitAnimationType == Shake) {
    constexpr float swings = 2;
    moved.local.position =
        originalPosition + push * (std::cos(2 * std::numbers::pi_v<float> * swings * progress) * (1 - progress));
  } else if (hitAnimationType == Pulse) {
    moved.local.scale = originalScale * std::lerp(1.f, pulseScale, ease::OutQuad(there));
  } else if (hitAnimationType == Squash) {
    const float eased = ease::OutCubic(there);
    moved.local.scale =
        originalScale * Vector3{std::lerp(1.f, squashScaleX, eased), std::lerp(1.f, squashScaleY, eased), 1};
  } else {
    const Curve height{{0, 1}, {.36f, slimeSquashScaleY}, {.71f, slimeBounceScaleY}, {.9f, .96f}, {1, 1}};
    moved.local.scale = originalScale * Vector3{1, height(progress), 1};
  }
}

void HitAnimationTween::StopAnimation() {
  if (!std::exchange(isAnimating, false) || !targetTransform) return;
  targetTransform->local.scale = originalScale;
  targetTransform->local.position = originalPosition;
}
