#include "craft_recipe_catalog.h"

#include "craft_design.h"

CraftRecipeCatalog::CraftRecipeCatalog() : CraftRecipeCatalog(CraftDesign().All<CraftRecipeData>()) {}

CraftRecipeCatalog::CraftRecipeCatalog(QList<Asset<CraftRecipeData>> all) : recipes(std::move(all)) {
  std::ranges::stable_sort(recipes, {},
                           [](const auto& recipe) { return std::pair(recipe->category, recipe->recipeId); });
}

Asset<CraftRecipeData> CraftRecipeCatalog::GetById(const QString& recipeId) const {
  for (const Asset<CraftRecipeData>& recipe : recipes)
    if (recipe->recipeId == recipeId) return recipe;
  return {};
}
