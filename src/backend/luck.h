// The dice of the account. They aren't those of a run: whoever knows its seed would know what is in the chests.
#pragma once
#include <QRandomGenerator>

#include "per_game.h"
#include "random_source.h"

struct Luck {
  RandomSource roll = [] { return QRandomGenerator::system()->generateDouble(); };  // can be set, as tests do
  RandomSource spell = roll;  // the names of new things: they take no throw from the rules
};
inline const PerGame<Luck> luck;
