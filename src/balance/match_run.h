// One whole match of the real game in which bots play everybody, without window and sound. The same order gives
// the same match.
#pragma once
#include "match_record.h"

MatchRecord PlayMatch(const MatchOrder& order);  // throws for a mode that doesn't exist
