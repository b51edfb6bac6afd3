// Bots are heroes without a player. They belong to the master, whoever he is, and have the level that his hero had
// who brought them.
#pragma once
#include "component.h"
#include "task.h"

int CountBots();
Task<> SpawnBot();  // under a name that nobody has

void PlayForPlayer();  // from now on, for scripts and measurements: his own hero gets a brain too

// On every peer of a match: whoever is decided on here and has no player gets a brain.
class BotKeeper : public Component {
 public:
  void Update() override;
};
