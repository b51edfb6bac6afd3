#include "monster_health_bar.h"

#include <algorithm>

#include "board.h"

namespace {

constexpr Colour lost = 0xFFF1C9;
constexpr float leastShare = .06f;  // who lives has something left to show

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
  const Board board(picture, middle);
  board.Ground(-width / 2, 0, width, height);
  if (const float trail = Trail(); trail > share) board.Plate(-width / 2, 0, width * trail, height, lost);
  board.Fill(-width / 2, 0, width * std::max(share, leastShare), height, colour);
}
