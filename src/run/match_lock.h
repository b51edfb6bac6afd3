// Nobody walks, strikes or is hurt before a match against others has begun.
#pragma once
#include "match_rules.h"

inline bool WaitsForMatch() {
  return *matchRules && (!matchRules->IsReady() || matchRules->IsPreMatchLockActive());
}
