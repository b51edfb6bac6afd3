// What a fusion or a recipe has brought.
#pragma once
#include <QStringList>

struct CraftRefund {
  QString currencyId;
  int amount = 0;
  bool operator==(const CraftRefund&) const = default;
};

struct CraftCurrencyCost {
  QString currencyId;
  int amount = 0;
  bool operator==(const CraftCurrencyCost&) const = default;
};

struct CraftFuseResult {
  bool Success = false;
  QString Reason;
  QString BaseGuid, NewTierId;
  int NewLevel = 0;
  QStringList Consumed;  // the items that are gone
  QList<CraftRefund> Refunds;
  bool operator==(const CraftFuseResult&) const = default;

  static CraftFuseResult Fail(const QString& reason) {
    return {.Reason = reason.isEmpty() ? "generic_error" : reason};
  }
};

struct CraftRecipeResult {
  bool Success = false;  // it was carried out, also when luck was missing
  QString Reason;
  QString RecipeId;
  QStringList Consumed, GrantedGuids;
  QString GrantedItemId, GrantedTierId;
  int GrantedLevel = 0;
  QList<CraftRefund> Refunds;
  QList<CraftCurrencyCost> CurrencySpent;
  QString GrantedCurrencyId;
  int GrantedCurrencyAmount = 0;
  bool Succeeded = false;  // luck wasn't missing
  bool operator==(const CraftRecipeResult&) const = default;

  static CraftRecipeResult Fail(const QString& reason) {
    return {.Reason = reason.isEmpty() ? "generic_error" : reason};
  }
};
