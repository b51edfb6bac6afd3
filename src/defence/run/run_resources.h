// The purse of a defence, and what the core adds to it as long as day and night go on.
#pragma once
#include "component.h"
#include "passive_income.h"
#include "per_game.h"
#include "run_wallet.h"

class RunResources : public Component {
 public:
  static inline const PerGame<Ref<RunResources>> Active;
  static constexpr int DefaultStartingYema = 150, DefaultStartingChatarra = 100;

  RunWallet Wallet{DefaultStartingYema, DefaultStartingChatarra};

  void OnEnable() override { *Active = this; }
  void Update() override;

 private:
  // Enough for a purchase or two on each day, also for who has built towers before presses.
  static constexpr float yolkPerMinute = 100, scrapPerMinute = 70;

  PassiveIncome income{yolkPerMinute, scrapPerMinute};
  float elapsed = 0;  // s that haven't paid yet
};

inline RunWallet& Purse() { return (*RunResources::Active)->Wallet; }
