// Experience of the account, of heroes and of the battle pass. What raises a level by itself says "up:2" for two.
// With an amount of 0 it raises as far as the experience at hand allows.
#pragma once
#include "request_result.h"

RequestResult AddAccountExp(int exp);                            // "0": at the last level
RequestResult AddCharacterExp(int characterId, int exp);         // no level; "0": unknown; "1": at the last level
RequestResult AddCharacterMasteryExp(int characterId, int exp);  // "max": at the highest rank
RequestResult AddBattlePassXp(int amount);

// Whether the first three would refuse, by the same codes.
RequestResult MayAddAccountExp();
RequestResult MayAddCharacterExp(int characterId);
RequestResult MayAddCharacterMasteryExp(int characterId);

int XPForLevel(int level);  // that the pass needs to leave this level
bool IsPassFull();          // it takes no more
