// A stick under a thumb: where the thumb is on its base becomes a direction no longer than 1. Places are in the
// units of the screen, y down.
#pragma once
#include <QPointF>

class Joystick {
 public:
  QPointF rest;               // the middle of the base while nobody holds it
  double radius = 70;         // from the middle to a full push
  bool floating = false;      // the base jumps to where the thumb lands
  bool followFinger = false;  // a floating base is dragged along by a thumb beyond its rim

  void Begin(QPointF thumb);
  void OnDrag(QPointF thumb);
  void Release();

  bool IsHeld() const { return held; }
  QPointF Middle() const { return floating && held ? middle : rest; }
  double Horizontal() const { return push.x(); }
  double Vertical() const { return -push.y(); }  // up: away from the player

 private:
  bool held = false;
  QPointF middle, push;
};
