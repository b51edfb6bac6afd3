// A position or a vector on the ground, in meters. The rules for building take positions relative to the middle of
// the arena, where the core stands. Angles are radians, from x toward z.
#pragma once
#include <cmath>

struct GroundPoint {
  float x = 0, z = 0;

  bool operator==(const GroundPoint&) const = default;

  static GroundPoint Direction(float radians) { return {std::cos(radians), std::sin(radians)}; }
};

constexpr GroundPoint operator+(GroundPoint a, GroundPoint b) { return {a.x + b.x, a.z + b.z}; }
constexpr GroundPoint operator-(GroundPoint a, GroundPoint b) { return {a.x - b.x, a.z - b.z}; }
constexpr GroundPoint operator*(GroundPoint a, float factor) { return {a.x * factor, a.z * factor}; }
constexpr float Dot(GroundPoint a, GroundPoint b) { return a.x * b.x + a.z * b.z; }
constexpr float SquaredLength(GroundPoint a) { return Dot(a, a); }
inline float Length(GroundPoint a) { return std::sqrt(SquaredLength(a)); }
