// Recent positions of heroes in PvP, including where they died and where their summons disappeared. Hits and loot
// can still come from there after the hero has moved on or was revived at its camp.
#pragma once
#include "vector.h"

class GameObject;

// s for which positions are remembered. A revival takes up to 15, and then loot may follow the hero to its camp.
constexpr double maxPositionAge = 25;

void UpdateRecentPositions(GameObject& hero);  // call it in every frame
void AddRecentPosition(GameObject& hero, Vector3 position);
// Whether the hero was there within the last `maxAge` seconds. The default is for hits: a blizzard can last for
// 5.5 s, and reports of its hits take a while.
bool WasRecentlyNear(const GameObject& hero, Vector3 position, float radius, double maxAge = 10);
