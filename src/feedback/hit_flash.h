// Lets the figures on and below its object light up for a moment.
#pragma once
#include "model.h"

class HitFlash : public Component {
 public:
  std::vector<Ref<Model>> renderers;  // none: all
  Colour flashColor{2.2f, 2.2f, 2.2f};
  float flashInSeconds = .03f, flashOutSeconds = .12f;  // of real time
  float retriggerCooldown = .15f;                       // s, while one runs

  void Flash() { Flash(flashColor); }
  void Flash(Colour colour);
  bool IsFlashing() const { return !flashing.empty(); }

  void Update() override;
  void OnDisable() override { End(); }

 private:
  void Light(float share);
  void End();

  std::vector<Ref<Model>> flashing;
  Colour current;
  double begun = 0;  // s of real time
};
