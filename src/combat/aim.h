// Directions as a stick gives them: seen from above, and no longer than 1. Of what lands on a point, the length is
// the share of its range.
#pragma once
#include <algorithm>

#include "vector.h"

constexpr float LeastAimShare = .05f;

inline bool HasDirection(Vector3 aim) { return FlatLength(aim) > .01f; }
inline float AimShare(Vector3 aim) { return std::clamp(FlatLength(aim), LeastAimShare, 1.f); }
