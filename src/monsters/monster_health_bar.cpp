#include "monster_health_bar.h"

#include <algorithm>

#include "game_object.h"
#include "palette.h"

namespace {

constexpr Colour left = 0xFF4F45, lost = 0xFFF1C9;
constexpr float border = .03f;  // m

}  // namespace

void MonsterHealthBar::Show(float next) {
  if (next >= share) return Reset(next);
  trailFrom = Trail();
  share = next;
  fellAt = time().now;
}

float MonsterHealthBar::Trail() const {
  const float falling = std::max(0.f, float(time().now - fellAt) - decreaseDelay);
  return std::max(share, trailFrom - falling * decreaseSpeed);
}

void MonsterHealthBar::Draw(Picture& picture) const {
  const Vector3 middle = object().DrawnPlace().position + Vector3{0, lift, 0};
  if (!picture.camera.Sees(middle, width)) return;
  const auto add = [&](float part, float edge, Colour colour) {
    const Vector3 at = middle - picture.camera.Right() * (width * (1 - part) / 2);
    picture.onTop.push_back({at, width * part + 2 * edge, height + 2 * edge, 0, 0, sprites::PartOf(sprites::Bar),
                             1, colour.WithFinish(1).Packed()});
  };
  add(1, border, palette::ink);
  add(Trail(), 0, lost);
  add(share, 0, left);
}
