// The chests that each defence brings, won or lost. Fragments of a look for the core are in them, and ten make it
// whole.
#pragma once
#include <algorithm>
#include <span>

struct CoreSkinHolding {
  bool owned = false;
  int fragments = 0;
};

namespace CoreChests {

constexpr int FragmentsPerSkin = 10, MinFragments = 2, MaxFragments = 4, NightsPerChest = 5;

constexpr int ForRun(int nightsSurvived, bool won) {
  return int(won) + std::max(0, nightsSurvived) / NightsPerChest;
}

constexpr int none = -1;

// The look to find fragments of: one that has been begun comes before any other.
int PickSkin(std::span<const CoreSkinHolding> catalog, float roll);
int Fragments(float roll);
constexpr int Add(int have, int gained) {
  return std::min(std::min(have, FragmentsPerSkin) + gained, FragmentsPerSkin);
}

}  // namespace CoreChests
