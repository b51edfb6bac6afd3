// Crafts that are carried out here: by the offline backend for good, by an online one until the server has
// decided. Like all rules of the account they do everything, or refuse with a `CraftReason` and change nothing.
#pragma once
#include "craft_local_change.h"
#include "craft_recipe_rules.h"

CraftFuseResult TryFuse(const QString& baseGuid, const QStringList& sacrificeGuids, CraftLocalChange& change);
CraftRecipeResult TryCraftRecipe(const QString& recipeId, const QStringList& inputGuids);

// Only what is taken, as if it would succeed: a server draws the lot and makes the new items.
CraftRecipeResult TryPayRecipe(const QString& recipeId, const QStringList& inputGuids, CraftLocalChange& change);
