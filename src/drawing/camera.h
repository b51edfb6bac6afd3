// Looks down at the world from afar.
#pragma once
#include <QMatrix4x4>
#include <QPointF>

#include "vector.h"

struct Camera {
  Vector3 target{};
  float pitch = 52;         // degrees down
  float height = 11.5f;     // metres of the picture's height at the target
  float lens = 26;          // degrees, a long lens keeps the toys from leaning
  float yaw = 0;            // degrees
  float aspect = 16.f / 9;  // of the picture: width by height

  Vector3 Forward() const;
  Vector3 Right() const;
  Vector3 Up() const { return Cross(Forward(), Right()); }
  Vector3 Eye() const;
  QMatrix4x4 ToScreen() const;

  // Points of the picture are shares of its size, from the left and from the top.
  QPointF OnScreen(Vector3 place) const;
  Vector3 Through(QPointF point) const;                     // the way from the eye, of length 1
  Vector3 OnGround(QPointF point, float height = 0) const;  // what the player points at
  bool Sees(Vector3 middle, float reach) const;             // any of a ball

  // So much nearer to the eye, and as much smaller: in the picture it is the same, but covers what it has passed.
  Place Nearer(Place place, float metres) const;
};
