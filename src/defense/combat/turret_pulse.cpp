#include "turret_pulse.h"

#include <algorithm>

#include "base_marks.h"
#include "game.h"

Ref<TurretPulse> TurretPulse::Spawn(Vector3 middle, float fromRadius, float toRadius, float seconds, Colour colour,
                                    float width, float filled) {
  constexpr float shortest = .05f;  // s
  const auto pulse = GameObject::Create("pulse of a turret", middle)->Add<TurretPulse>();
  pulse->fromRadius = fromRadius;
  pulse->toRadius = toRadius;
  pulse->duration = std::max(seconds, shortest);
  pulse->colour = colour;
  pulse->width = width;
  pulse->filled = filled;
  return pulse;
}

void TurretPulse::Update() {
  elapsed += time().delta;
  if (elapsed >= duration) Destroy(object());
}

void TurretPulse::Draw(Picture& picture) const {
  const float part = std::min(elapsed / duration, 1.f), opacity = 1 - .8f * part;
  const float radius = std::max(.05f, fromRadius + (toRadius - fromRadius) * part);
  const Vector3 middle = object().Position();
  if (filled > 0) DrawDisc(picture, middle, radius, colour, filled * (1 - part));
  DrawRing(picture, middle, radius, std::min(width, radius), colour, opacity);
  picture.AddLight({middle + Vector3{0, .3f, 0}, 1.4f * radius, colour, .45f * (1 - part)});
}

Ref<LightningBolt> LightningBolt::Spawn(Vector3 from, Vector3 to, Colour colour, float width) {
  constexpr int joints = 5;
  const auto bolt = GameObject::Create("lightning", from)->Add<LightningBolt>();
  const Vector3 way = to - from, across = Normalized(Cross(way, {0, 1, 0}));
  bolt->points = {from};
  for (int i = 1; i < joints; ++i) {
    const float aside = (i % 2 ? .28f : -.22f) * std::min(Length(way), 1.5f);
    bolt->points.push_back(from + way * (float(i) / joints) + across * aside + Vector3{0, aside / 2, 0});
  }
  bolt->points.push_back(to);
  bolt->colour = colour;
  bolt->width = width;
  return bolt;
}

void LightningBolt::Update() {
  left -= time().delta;
  opacity = std::clamp(left / seconds * 1.5f, 0.f, 1.f);
  if (left <= 0) Destroy(object());
}

void LightningBolt::Draw(Picture& picture) const {
  WorldLine::Draw(picture);
  for (const Vector3 point : points) picture.AddLight({point, 1.4f, colour, .6f * opacity});
}
