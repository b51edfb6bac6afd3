// Where heroes came along, where they fell and where their allies went in a match. What they left there still
// hits, though they may be far away by now, or at their camp again.
#pragma once
#include "vector.h"

class GameObject;

void RememberWay(GameObject& hero);  // in each frame
void RememberLastPlace(GameObject& hero, Vector3 place);
bool HasLeftFrom(const GameObject& hero, Vector3 place, float reach);  // lately, from within so many metres of it
