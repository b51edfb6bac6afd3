// Follows this player's hero from above, looks a little ahead, and shakes. It moves the camera on its object.
#pragma once
#include <random>

#include "views.h"

class TopDownCameraController : public Component {
 public:
  static inline const PerGame<Ref<TopDownCameraController>> Singleton;

  Vector3 targetOffset;       // m, of what it looks at
  float framingAhead = 1.5f;  // m, the way that the camera looks
  bool smoothFollow = true;
  float followSmoothing = 10;  // 1/s
  float lateralViewAngle = 0;  // m to the camera's right
  float shakeIntensity = .5f;  // m
  float shakeDuration = .5f;   // s of real time

  void SetTarget(const Ref<GameObject>& next) { target = next; }
  Ref<GameObject> Target() const { return target; }
  Vector3 Goal() const;  // what it looks at once it has caught up with its target
  void TakeOver();       // at once, from whoever has moved the camera meanwhile

  void TriggerCameraShake() { TriggerCameraShake(shakeIntensity, shakeDuration); }
  void TriggerCameraShake(float intensity, float duration);  // a weaker one than what runs is ignored
  bool IsShaking() const { return shakeRemaining > 0; }

  void Awake() override;
  void LateUpdate() override;

 private:
  void CheckTarget();
  Vector3 Ahead() const;     // m from the target
  Vector3 Sideways() const;  // m, beside its own place
  void Follow();
  void Shake();
  float ShakeStrength() const;

  Ref<CameraView> view;
  Ref<GameObject> target;
  double nextTargetCheck = 0;                                    // s of real time
  float shakeAmplitude = 0, shakeTotal = 0, shakeRemaining = 0;  // m, s, s
  std::minstd_rand dice;                                         // not the game's: what is seen changes nothing
};
