// Lights itself when night falls, and flickers until morning.
#pragma once
#include "colour.h"
#include "component.h"

class Lamp;
class Particles;

class NightTorch : public Component {
 public:
  float lightAt = .35f;  // of the night amount
  float intensity = .9f, flicker = .22f;
  float height = 1.45f;  // m of its light above the ground
  float reach = 2.6f;    // m
  Colour colour = 0xFFB052;
  const char* flame = "torch_flame";  // its particles; none for a lamp of glass

  bool Lit() const { return lit; }

  void Start() override;
  void Update() override;

 private:
  void Light(bool on);

  bool lit = false;
  float seed = 0;
  Ref<Lamp> glow;
  Ref<Particles> fire;
};
