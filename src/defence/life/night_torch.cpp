#include "night_torch.h"

#include "day_night_light.h"
#include "game.h"
#include "ground_survey.h"
#include "lamp.h"
#include "particles.h"

void NightTorch::Start() {
  const Vector3 position = object().Position();
  seed = std::fmod(std::abs(position.x * 7.3f + position.z * 3.1f), 100.f);  // so that not all flicker in step
  glow = object().Add<Lamp>();
  glow->color = color, glow->size = lightRadius, glow->lift = height;
  if (flame) {
    const Ref<GameObject> top = GameObject::Create("flame", position + Vector3{0, height, 0});
    top->SetParentInPlace(object());
    particles = top->Add<Particles>();
    particles->playsWhenCreated = false;
    particles->style = ParticleStyleNamed(flame);
  }
  SetLit(false);
}

void NightTorch::SetLit(bool on) {
  lit = on;
  glow->SetEnabled(on);
  if (!particles) return;
  on ? particles->PlayWithChildren() : particles->StopWithChildren();
}

void NightTorch::Update() {
  if (const bool on = *DayNightLight::NightAmount >= lightAt; on != lit) SetLit(on);
  if (lit) glow->strength = intensity * (1 + flicker * (2 * SmoothNoise(seed, 5 * float(time().now)) - 1));
}
