// The story in a run of survival. Nobody should wait for it: it is told aside while the game goes on, only to one
// who plays alone, and each beat only once on his device.
#pragma once
#include <QString>

#include "per_game.h"

// Whether somebody is there to read and to go on. The player's program says so; tests, bots and scripts don't.
inline const PerGame<bool> hasReader;

void OpenStory(const QString& scene);
