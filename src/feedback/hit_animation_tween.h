// A model's own way to take a hit, in place of giving way. One at a time: a hit that comes meanwhile adds nothing.
#pragma once
#include "game_object.h"
#include "juice_manager.h"

enum class HitAnimationType { None, Shake, Pulse, Squash, SlimeBounce };

class HitAnimationTween : public Component, public OwnHitAnimation {
 public:
  Ref<GameObject> targetTransform;  // what moves; none: its own object
  HitAnimationType hitAnimationType = HitAnimationType::Shake;
  float animationDuration = .2f;  // s
  float shakeStrength = .35f;     // m
  float pulseScale = 1.15f;       // factors, from here on
  float squashScaleX = 1.25f, squashScaleY = .75f;
  float slimeSquashScaleY = .6f, slimeBounceScaleY = 1.2f;
  float slimeDuration = .16f;  // s down, the same up, and a little less to come to rest

  void PlayHitAnimation() override;

  void Awake() override;
  void Update() override;
  void OnDisable() override { End(); }

 private:
  float Seconds() const;
  void Show(float way);
  void End();

  Vector3 originalScale, originalPosition;
  Vector3 push;  // m
  double begun = 0;
  bool isAnimating = false;
};
