// What a recipe takes of the player's things. Nothing is changed here.
#pragma once
#include "craft_context.h"
#include "craft_recipe_data.h"
#include "craft_results.h"

struct CraftRecipePlan {
  bool Valid = false;
  QString Reason;           // why not: a `CraftReason`
  QString ShortCurrencyId;  // what is missing in the purse
  QStringList InputGuids;  // in the recipe's order; also of a refused plan, with an empty text for what is missing
  QList<CraftCurrencyCost> CurrencyCosts;
  QList<CraftRefund> Refunds;

  static CraftRecipePlan Fail(const QString& reason) { return {.Reason = reason}; }
};

namespace CraftRecipeRules {

// With the cheapest that fit, or with those that were chosen.
CraftRecipePlan AutoPlan(const CraftRecipeData& recipe, const CraftContext& context);
CraftRecipePlan BuildPlan(const CraftRecipeData& recipe, const QStringList& chosenGuids,
                          const CraftContext& context);

QList<CraftCurrencyCost> CollectCurrencyCosts(const CraftRecipeData& recipe);

}  // namespace CraftRecipeRules
