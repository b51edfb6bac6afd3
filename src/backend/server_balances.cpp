#include "server_balances.h"

#include <cstdlib>

#include "optimistic_sync.h"

void ServerBalances::Know(const Amounts& balances) {
  known.insert(balances);
  for (const QString& coinId : balances.keys()) doubted.remove(coinId);
}

void ServerBalances::Accepted(const Amounts& own, const Amounts& told) {
  for (Amounts* const amounts : {&known, &doubted})
    for (const auto& [coinId, amount] : own.asKeyValueRange())
      if (amounts == &known || amounts->contains(coinId)) (*amounts)[coinId] += amount;
  for (const auto& [coinId, balance] : told.asKeyValueRange()) {
    const int before = known.value(coinId), sent = doubted.value(coinId, before);
    const bool hasArrived = std::abs(balance - sent) < std::abs(balance - before);
    Know({{coinId, balance}});
    OptimisticSync::RefundCurrency(coinId, balance - (hasArrived ? sent : before));
  }
}

bool ServerBalances::Has(const QString& coinId, int balance) const {
  return !doubted.contains(coinId) && Of(coinId) == balance;
}
