// What the forge makes of items and money.
#pragma once
#include "made_name.h"
#include "translations.h"

struct RecipeItemInput {
  Q_GADGET
  FIELD(QString, itemId)          // none: any item
  FIELD(QString, requiredTierId)  // none: of any tier
  FIELD(bool, anyTierAtOrAbove)   // not of this tier alone
  FIELD(int, count, 1)
  bool operator==(const RecipeItemInput&) const = default;
};

struct RecipeCurrencyInput {
  Q_GADGET
  FIELD(QString, currencyId)
  FIELD(int, amount)
  bool operator==(const RecipeCurrencyInput&) const = default;
};

struct RecipeOutput {
  Q_GADGET
  FIELD(QString, itemId)  // none: it gives currency only
  FIELD(QString, tierId)  // none: as the item was designed
  FIELD(int, level)
  FIELD(int, count, 1)
  FIELD(QString, currencyId)  // none: it gives items only
  FIELD(int, currencyAmount)
  bool operator==(const RecipeOutput&) const = default;

  bool HasItem() const { return !itemId.isEmpty(); }
  bool HasCurrency() const { return !currencyId.isEmpty() && currencyAmount > 0; }
};

struct CraftRecipeData {
  Q_GADGET
  FIELD(QString, recipeId)  // stored by nobody, but sent to servers
  FIELD(QString, displayName)
  FIELD(NameTranslatedByLanguage, displayNameTranslatedByLanguage)
  FIELD(QString, description)
  FIELD(DescriptionTranslatedByLanguage, descriptionTranslatedByLanguage)
  FIELD(PictureName, icon)  // none: that of what it makes
  FIELD(QString, category)
  FIELD(bool, enabled, true)
  FIELD(int, requiredAccountLevel)
  FIELD(QList<RecipeItemInput>, itemInputs)
  FIELD(QList<RecipeCurrencyInput>, currencyInputs)  // also paid without luck
  FIELD(RecipeOutput, output)
  FIELD(bool, refundInvestedOnConsume)  // used items give back what was paid to raise them
  FIELD(float, successRate, 1)
  FIELD(bool, consumeInputsOnFailure, true)
  bool operator==(const CraftRecipeData&) const = default;

  int TotalItemInputCount() const;
  QString Fault() const;
};
