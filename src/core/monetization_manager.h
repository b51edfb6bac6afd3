// The wallet: the one way to read and write balances. It doesn't ask whether somebody may: the rules of the
// backend do.
#pragma once
#include "events.h"
#include "made_name.h"
#include "per_game.h"

class MonetizationManager {
 public:
  static int GetCurrency(const QString& currencyKey);
  static void SetCurrency(const QString& currencyKey, int amount);

  // As much as the account may hold. Says how much has come.
  static int Earn(const QString& currencyKey, int amount);

  // False: there is too little, and it stays.
  [[nodiscard]] static bool TryPay(const QString& currencyKey, int price);

  // For what is undone: more or less, whatever the currency's maximum, but never below 0.
  static void Refund(const QString& currencyKey, int amount);

  // The balance that `amount` would make of `current`. It stops at the currency's maximum, but a balance that is
  // above already stays.
  static int AddClamped(const QString& currencyKey, int current, int amount);

  static PictureName GetCurrencyIcon(const QString& currencyKey);  // none for an unknown one

  static inline const PerGame<Event<QString, int>> OnCurrencyChanged;  // with the new balance
};
