// The story of a run: told only to one who plays alone, and each beat only once on his device.
#pragma once
#include "narrative_manager.h"

// Whether somebody is there to read and to go on. The player's program says so; tests, bots and scripts don't.
inline const PerGame<bool> hasReader;

Ref<NarrativeManager> OpenTeller(const QString& scene);  // none: there is no story, or nobody to hear it

// In survival nobody should wait for it: it is told aside while the game goes on.
void OpenStory(const QString& scene);
