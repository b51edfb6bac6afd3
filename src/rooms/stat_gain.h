// What a thing or an upgrade adds to a hero: all rooms call it alike and write it alike.
#pragma once
#include "character_data.h"

QString StatLabel(StatType stat);  // as in the hero's sheet

// +12.5; of a chance +5%; of the time between two attacks, how many more of them there are: +2.6%.
QString GainFor(const CharacterData& hero, StatType stat, float gain);
