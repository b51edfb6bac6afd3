#include "shop_commands.h"

#include "script_driver.h"
#include "simulated_store.h"

namespace {

using Words = ScriptDriver::Words;

SimulatedStore& CurrentStore() {
  static const PerGame<SimulatedStore*> current;
  if (!*current) {
    auto store = std::make_unique<SimulatedStore>();
    *current = store.get();
    IAPManager::Create(std::move(store));
  }
  return **current;
}

void SetStoreBehavior(Words& words) {
  SimulatedStore& store = CurrentStore();
  if (words.isEmpty()) return;
  const QString command = words.Next();
  if (command == "thinks") {
    store.seconds = float(words.NextNumber());
  } else if (command == "refuses") {
    store.refusal = PurchaseFailure::UserCancelled;
  } else if (command == "defers") {
    store.defers = true;
  } else {
    throw std::runtime_error("there is no store command " + command.toStdString());
  }
}

}  // namespace

void RegisterShopCommands(ScriptDriver& driver) { driver.commands["store"] = SetStoreBehavior; }
