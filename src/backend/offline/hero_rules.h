// What may be done with heroes. Like all rules of the account these check first, and then either do all of it or
// change nothing; a refusal says why with a code.
#pragma once
#include "character_data.h"
#include "request_result.h"

bool IsCharacterOwned(int characterId);

RequestResult TrySelectCharacter(int characterId);              // "0": not owned
RequestResult UpdatePlayerCharacterFavourite(int characterId);  // "0": not owned

// "0": too expensive, or there is no such skin; "2": unlocked already.
RequestResult TryUnlockCharacterSkin(int characterId, int skinId);
RequestResult UpdateCharacterSkin(int characterId, int skinId);  // "0": not unlocked

// One level, for experience and currency. "0": at the last one; "1": too little experience; "2": too expensive.
RequestResult TryCharacterLevelUp(int characterId);

// "0": at the last level; "1": too expensive.
RequestResult TryUpgradeStat(const StatUpgrade& upgrade, int characterId);

// Takes the item from whoever wears it. An empty one clears the slot. "0": not owned.
RequestResult SetCharacterSlotItem(int characterId, const QString& slotName, const QString& uniqueItemGuid);
RequestResult DeletePurchasedItem(const QString& uniqueItemGuid);  // "0": not owned
