// Plays one whole match with bots as all players, headless. The same `setup` always gives the same match.
#pragma once
#include "match_record.h"

MatchRecord PlayMatch(const BotMatchSetup& setup);  // throws for a mode that doesn't exist
