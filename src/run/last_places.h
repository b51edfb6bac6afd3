// Where heroes fell and their allies went in a match. What had been thrown by then still hits, and who has thrown it
// stands at his camp again.
#pragma once
#include "vector.h"

class GameObject;

void RememberLastPlace(GameObject& hero, Vector3 place);
bool HasLeftFrom(const GameObject& hero, Vector3 place, float reach);  // lately, from within so many metres of it
