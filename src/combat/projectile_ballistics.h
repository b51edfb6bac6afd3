// Keeps what is thrown pointed along its flight, until it strikes something.
#pragma once
#include "body.h"
#include "game_object.h"

class ProjectileBallistics : public Component {
 public:
  bool isFlying = true;

  void Awake() override { body = object().Find<Body>(); }
  void OnEnable() override { isFlying = true; }
  void FixedUpdate() override;
  void OnCollisionEnter(const Collision&) override { isFlying = false; }

 private:
  Ref<Body> body;
};
