// The targets for the game's balance, each with the value from the runs and whether it is met.
#pragma once
#include "tally.h"

QString BalanceGoalsReport(const tally::Runs& runs);  // the map of the first run counts as the first map
