#include "joystick.h"

#include <algorithm>
#include <cmath>

void Joystick::Begin(QPointF thumb) {
  held = true;
  middle = thumb;
  OnDrag(thumb);
}

void Joystick::OnDrag(QPointF thumb) {
  const QPointF offset = thumb - Middle();
  const double rim = std::max(radius, 1.);
  push = offset / std::max(rim, std::hypot(offset.x(), offset.y()));
  if (followFinger) middle = thumb - push * rim;
}

void Joystick::Release() {
  held = false;
  push = {};
}
