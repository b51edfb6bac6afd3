#include "craft_recipe_data.h"

int CraftRecipeData::TotalItemInputCount() const {
  int count = 0;
  for (const RecipeItemInput& input : itemInputs) count += input.count;
  return count;
}

QString CraftRecipeData::Fault() const {
  if (recipeId.trimmed().isEmpty() || displayName.isEmpty()) return "recipeId and displayName can't be empty";
  if (itemInputs.isEmpty() && currencyInputs.isEmpty()) return "it asks for nothing";
  for (const RecipeItemInput& input : itemInputs)
    if (input.count < 1) return "the count of an input has to be at least 1";
  for (const RecipeCurrencyInput& input : currencyInputs)
    if (input.amount < 1) return "the amount of an input has to be at least 1";
  if (!output.HasItem() && !output.HasCurrency()) return "what it gives is missing";
  if (output.HasItem() && output.count < 1) return "output.count has to be at least 1";
  return successRate >= .1f && successRate <= 1 ? "" : "successRate has to be from 0.1 to 1";
}
