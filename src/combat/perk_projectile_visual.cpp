#include "perk_projectile_visual.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float comingTime = .08f, goingTime = .1f;  // s
constexpr float firstSize = .5f;                     // share

}  // namespace

void PerkProjectileVisual::OnEnable() {
  age = 0;
  Show();
}

void PerkProjectileVisual::Update() {
  age += match().delta;
  Show();
}

// A chain on its way back has outlived its time, and is seen all the same.
void PerkProjectileVisual::Show() {
  const float come = std::min(age / comingTime, 1.f), left = shot->LifeLeft();
  const bool goes = left > 0 && left < goingTime && !shot->IsInTargetedFlight();
  const float share = std::lerp(firstSize, 1.f, come) * (goes ? left / goingTime : 1);
  object().local = {entry * (1 - come), Rotation::About(spinAxis, Radians(spinSpeed * age)),
                    Vector3{1, 1, 1} * (size * share)};
}
