// Keeps what falls, is thrown or is put down where a hero can get at it. Without a mesh he can everywhere.
#pragma once
#include "vector.h"

// As far along `way` as one can walk, from the nearest place where one can stand.
Vector3 WalkableTowards(Vector3 from, Vector3 way);

// Whether nothing stands within so many m of a place: what is put there closes no passage.
bool HasRoom(Vector3 place, float radius);

bool CanWalk(Vector3 from, Vector3 to);  // by any way

// Where to head for first on the way to a goal, round what stands between. Who can leap over what he leans against
// doesn't mind a corner right beside him.
Vector3 NextCorner(Vector3 from, Vector3 goal, bool leaps = false);
