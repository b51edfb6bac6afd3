#include "run_wallet.h"

#include <stdexcept>

RunWallet::RunWallet(int yema, int chatarra) : balance(yema, chatarra) {
  if (yema < 0 || chatarra < 0) throw std::invalid_argument("a run can't begin with debts");
}

void RunWallet::Add(RunResource resource, int amount) {
  if (amount < 1) return;
  if (resource == RunResource::Chatarra) return Add(BuildCost(0, amount));
  Add(BuildCost(amount, 0));
  yemaGained = SaturatingAdd(yemaGained, amount);
}

bool RunWallet::TrySpend(BuildCost cost) {
  if (!CanAfford(cost)) return false;
  balance = {balance.yema - cost.yema, balance.chatarra - cost.chatarra};
  return true;
}
