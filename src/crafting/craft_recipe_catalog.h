// All recipes, by category and identifier.
#pragma once
#include "asset.h"
#include "craft_recipe_data.h"

class CraftRecipeCatalog {
 public:
  static inline const PerGame<CraftRecipeCatalog> Singleton;  // the shipped one; tests put in their own

  CraftRecipeCatalog();
  explicit CraftRecipeCatalog(QList<Asset<CraftRecipeData>> recipes);

  const QList<Asset<CraftRecipeData>>& All() const { return recipes; }
  Asset<CraftRecipeData> GetById(const QString& recipeId) const;  // none: there is no such recipe

 private:
  QList<Asset<CraftRecipeData>> recipes;
};
