// Nobody walks through what is built: monsters look for another way, and the hero bumps into it, unless it is his
// own wall. Shots pass over it.
#pragma once
#include "game_object.h"

void TakeUpGround(GameObject& object, float radius);                         // m
void TakeUpGroundAsWall(GameObject& object, float length, float thickness);  // m; the hero steps over it
