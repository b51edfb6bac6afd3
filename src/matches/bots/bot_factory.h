// Bots are heroes without a player. They belong to the master, whoever he is.
#pragma once
#include "task.h"

int CountBots();
Task<> SpawnBot();
