#include "joystick.h"

#include <algorithm>
#include <cmath>

void Joystick::Begin(QPointF thumb) {
  held = true;
  center = thumb;
  OnDrag(thumb);
}

void Joystick::OnDrag(QPointF thumb) {
  const QPointF offset = thumb - CurrentCenter();
  const double rim = std::max(radius, 1.);
  push = offset / std::max(rim, std::hypot(offset.x(), offset.y()));
  if (followFinger) center = thumb - push * rim;
}

void Joystick::Release() {
  held = false;
  push = {};
}
