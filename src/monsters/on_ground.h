// A way without its height.
#pragma once
#include "vector.h"

inline Vector3 OnGround(Vector3 way) { return {way.x, 0, way.z}; }
