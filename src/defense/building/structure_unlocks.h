// What the drawer offers.
#pragma once
#include "structure_definition.h"

namespace StructureUnlocks {

inline bool IsAvailable(const StructureDefinition& what) {
  return what.category != StructureCategory::Turret || !what.alphaOnly;
}

}  // namespace StructureUnlocks
