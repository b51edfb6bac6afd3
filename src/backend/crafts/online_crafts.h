// Crafts whose last word a server has. What is taken is taken here at once; if the server refuses, it comes back,
// and with it that of all later crafts.
#pragma once
#include "craft_results.h"
#include "task.h"

Task<CraftFuseResult> FuseOnline(QString baseGuid, QStringList sacrificeGuids);  // seen at once
Task<CraftRecipeResult> CraftOnline(QString recipeId, QStringList inputGuids);   // the server draws the lot
