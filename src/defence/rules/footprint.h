// The ground that something takes up: a disc, or for pieces of walls a box that may lie at any angle.
#pragma once
#include "arena_layout.h"

struct Footprint {
  static constexpr float TouchTolerance = .01f;  // m: what overlaps by less only touches

  GroundPoint center;
  float radius = 0;                         // of a disc
  float halfLength = 0, halfThickness = 0;  // of a box
  float angle = 0;                          // of a box's length

  Footprint(GroundPoint center, float radius);
  static Footprint Box(GroundPoint center, float length, float thickness, float angle);

  bool IsBox() const { return halfLength > 0; }
  GroundPoint Axis() const { return GroundPoint::Direction(angle); }  // along a box
  GroundPoint Normal() const;                                         // across it
  float BoundingRadius() const;

  GroundPoint ClosestPoint(GroundPoint point) const;  // the point itself where it lies inside
  float DistanceTo(GroundPoint point) const { return Length(point - ClosestPoint(point)); }
  bool FitsIn(const ArenaLayout& layout) const;

  // Pieces of walls share their joints: boxes may overlap by half the thinner one's thickness.
  bool Overlaps(const Footprint& other) const;

 private:
  float ProjectedHalf(GroundPoint axis) const;
  float OverlapOn(GroundPoint axis, const Footprint& other) const;
};
