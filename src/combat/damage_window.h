// Lets the colliders on and below its object feel only for a moment after it appears: for blows, which aren't
// zones.
#pragma once
#include "collider.h"

class DamageWindow : public Component {
 public:
  float activeSeconds = .2f;  // of the match

  void Awake() override { colliders = object().FindBelow<Collider>(); }
  void OnEnable() override;
  void Update() override;

 private:
  void SetOpen(bool open);

  std::vector<Ref<Collider>> colliders;
  bool isOpen = false;
  float elapsed = 0;  // s
};
