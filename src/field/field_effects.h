// What flashes up for a moment when something happens in the field.
#pragma once
#include "vector.h"

class Rotten;

void ShowDamage(Vector3 place, float damage, bool critical);
void ShowSplat(Vector3 place, float burst);  // of an egg; m around it that it reached
void ShowPuff(Vector3 place, float size);
void ShowHurt(Vector3 place, float damage, bool isFelt = true);  // of the hero
void ShowStomp(Vector3 place, float radius);
void ShowKill(const Rotten& fallen);
