// What one sees, hears and feels when something happens in the field.
#pragma once
#include "vector.h"

class Rotten;
struct Blow;

void ShowBlow(const Rotten& struck, const Blow& blow);
void ShowKill(const Rotten& fallen);
void ShowStomp(Vector3 place);
void ShowBurst(Vector3 place, float reach);                      // of an egg
void ShowHurt(Vector3 place, float damage, bool isFelt = true);  // of a hero
void ShowDust(Vector3 place);                                    // where a dash began
