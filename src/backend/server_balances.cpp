#include "server_balances.h"

#include "optimistic_sync.h"

void ServerBalances::Know(const Amounts& balances) { known.insert(balances); }

void ServerBalances::Accepted(const Amounts& own, const Amounts& told) {
  for (const auto& [coinId, amount] : own.asKeyValueRange()) known[coinId] += amount;
  for (const auto& [coinId, balance] : told.asKeyValueRange())
    OptimisticSync::RefundCurrency(coinId, balance - std::exchange(known[coinId], balance));
}
