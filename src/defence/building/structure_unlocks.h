// What the drawer offers: of towers those that the player has.
#pragma once
#include "defensive_account.h"

namespace StructureUnlocks {

inline bool IsAvailable(const StructureDefinition& what) {
  return what.category != StructureCategory::Turret ||
         (!what.alphaOnly && DefensiveAccount::TowerLevel(what.id) > 0);
}

}  // namespace StructureUnlocks
