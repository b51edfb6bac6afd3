// Small behaviours for templates and scenes, each on its own object and in game time.
#pragma once
#include "collider.h"
#include "model.h"
#include "signs.h"

// A health bar that is seen only for a while after damage.
class EnemySmartHP : public Component {
 public:
  Ref<WorldBar> bar;
  float hideDelay = 2;  // s

  void OnDamageReceived(float currentHP, float maxHP);

  void Start() override;
  void Update() override;

 private:
  float hideTimer = 0;  // s
};

// Tints a figure with three colours in turn.
class RainbowColor : public Component {
 public:
  Ref<Model> targetRenderer;
  float speed = 2;  // colours a second
  Colour color1{0, 1, 1}, color2{0, .5f, 1}, color3{1, 1, 1};
  float startOffset = 0;  // colours
  bool randomizeOnStart = true;

  void OnEnable() override;
  void Update() override;

 private:
  float finalOffset = 0;
};

class Rotator : public Component {
 public:
  float rotationSpeedZ = 360;  // degrees a second about its own z

  void Update() override;
};

// Begins high above the nearest enemy. How it comes down is up to what else is on it.
class SkyStrikeProjectile : public Component {
 public:
  float searchRadius = 30, heightOffset = 15;  // m
  LayerMask targetLayer = 0;

  void Start() override;

 private:
  Vector3 FindTarget() const;
};

// Hides what is drawn on its object while the camera is far away.
class VisibilityOptimizer : public Component {
 public:
  float cullingDistance = 25, checkInterval = .5f;  // m from the eye, s
  bool disableChildren = true;                      // what hangs on it too

  void Start() override;

 private:
  Task<> Check();

  std::vector<Ref<Drawable>> renderers;
};
