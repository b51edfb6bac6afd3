// What a server says to a craft. It comes from outside: whatever can't be read is 0, empty or left out.
#pragma once
#include <optional>

#include "craft_results.h"
#include "game_server.h"
#include "server_balances.h"

struct CraftAnswer {
  QString refusal;  // a `CraftReason`; empty: it has been done
  CraftFuseResult fused;
  CraftRecipeResult crafted;
  ServerBalances::Amounts balances;

  static CraftAnswer OfFusion(const ServerAnswer& answer);
  static CraftAnswer OfRecipe(const ServerAnswer& answer);
};

// Its answer to "GET auth/currency"; nothing if it can't be read.
std::optional<ServerBalances::Amounts> BalancesFrom(const ServerAnswer& answer);
