#include "stick_area.h"

#include <cmath>

#include "game_window.h"

StickArea::StickArea() {
  setAcceptedMouseButtons(Qt::LeftButton);
  setAcceptTouchEvents(true);
}

void StickArea::mousePressEvent(QMouseEvent* event) { Take(event->position()); }
void StickArea::mouseMoveEvent(QMouseEvent* event) { Push(event->position()); }

void StickArea::touchEvent(QTouchEvent* event) {
  for (const QEventPoint& point : event->points()) {
    if (point.state() == QEventPoint::Pressed && !held) {
      finger = point.id();
      Take(point.position());
    } else if (held && point.id() == finger) {
      point.state() == QEventPoint::Released ? LetGo() : Push(point.position());
    }
  }
}

void StickArea::itemChange(ItemChange change, const ItemChangeData& data) {
  if (change == ItemVisibleHasChanged && !data.boolValue) LetGo();
  QQuickItem::itemChange(change, data);
}

void StickArea::Take(QPointF place) {
  start = place;
  held = true;
  Push(place);
}

void StickArea::Push(QPointF place) {
  const QPointF push = (place - Middle()) / reach;
  Tell(true, push / std::max(1., std::hypot(push.x(), push.y())));
}

void StickArea::LetGo() {
  if (held) Tell(false, {});
}

void StickArea::Tell(bool nowHeld, QPointF nowWay) {
  held = nowHeld;
  way = nowWay;
  if (auto* shownIn = dynamic_cast<GameWindow*>(window())) {
    shownIn->hands.Steer(name, held, QVector2D(float(way.x()), float(-way.y())));
  }
  emit moved();
}
