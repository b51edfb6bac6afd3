#include "monetization_manager.h"

#include "game_instance.h"
#include "player_save.h"

namespace {

Asset<Currency> Find(const QString& currencyKey) {
  for (const Asset<Currency>& currency : GameInstance::Singleton->currencyData)
    if (currency->coinID == currencyKey) return currency;
  return {};
}

int Within(qint64 balance) { return int(std::clamp<qint64>(balance, 0, std::numeric_limits<int>::max())); }

}  // namespace

int MonetizationManager::GetCurrency(const QString& currencyKey) { return PlayerSave::GetCurrency(currencyKey); }

void MonetizationManager::SetCurrency(const QString& currencyKey, int amount) {
  PlayerSave::SetCurrency(currencyKey, amount);
  OnCurrencyChanged->Emit(currencyKey, amount);
}

int MonetizationManager::EarnUpToLimit(const QString& currencyKey, int amount) {
  const int before = GetCurrency(currencyKey), after = AddClamped(currencyKey, before, std::max(amount, 0));
  SetCurrency(currencyKey, after);
  return after - before;
}

bool MonetizationManager::TryPay(const QString& currencyKey, int price) {
  const int balance = GetCurrency(currencyKey);
  if (price < 0 || balance < price) return false;
  if (price > 0) SetCurrency(currencyKey, balance - price);
  return true;
}

void MonetizationManager::AdjustBalance(const QString& currencyKey, int change) {
  if (change == 0 || currencyKey.isEmpty()) return;
  SetCurrency(currencyKey, Within(qint64(GetCurrency(currencyKey)) + change));
}

int MonetizationManager::AddClamped(const QString& currencyKey, int currentBalance, int amount) {
  qint64 sum = qint64(currentBalance) + amount;
  const Asset<Currency> currency = amount > 0 ? Find(currencyKey) : Asset<Currency>();
  if (currency && currency->useMaxAmount && !currency->canExceedMaxValue)
    sum = std::min<qint64>(sum, std::max(currentBalance, currency->maxAmount));
  return Within(sum);
}

PictureName MonetizationManager::GetCurrencyIcon(const QString& currencyKey) {
  const Asset<Currency> currency = Find(currencyKey);
  return currency ? currency->icon : PictureName();
}
