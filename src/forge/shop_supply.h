// What the forge lacks, and whether the shop always has it.
#pragma once
#include "craft_recipe_data.h"
#include "rarity_ladder_data.h"

namespace ShopSupply {

bool Has(const RecipeItemInput& wanted, const RarityLadderData& ladder);
bool HasAll(const QList<RecipeItemInput>& wanted, const RarityLadderData& ladder);      // and anything is wanted
QString ShelfOf(const QList<RecipeItemInput>& wanted, const RarityLadderData& ladder);  // the slot of the first

}  // namespace ShopSupply
