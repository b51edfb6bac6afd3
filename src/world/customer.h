// Who buys at doors and chests: this player's hero, with the run's gold.
#pragma once
#include "gameplay_manager.h"

// A fallen one buys nothing, and nobody does after the end.
inline bool IsCustomerWithin(Vector3 place, float radius) {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  if (!run || !run->character || run->character->IsDead() || run->IsMatchFinished()) return false;
  return Distance(run->character->object().Position(), place) <= radius;
}

inline bool CanAfford(int price) {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  return run && run->GetGainGold() >= std::max(price, 0);
}
