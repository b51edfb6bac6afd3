#include "core_chests.h"

#include <vector>

namespace {

int Index(float roll, int count) { return std::clamp(int(float(count) * roll), 0, count - 1); }

}  // namespace

int CoreChests::PickSkin(std::span<const CoreSkinHolding> catalog, float roll) {
  std::vector<int> open;
  int most = 0;
  for (int i = 0; i < int(catalog.size()); ++i) {
    const auto& [owned, fragments] = catalog[std::size_t(i)];
    if (owned || fragments < most) continue;
    if (fragments > most) open.clear();
    most = fragments;
    open.push_back(i);
  }
  return open.empty() ? none : open[std::size_t(Index(roll, int(open.size())))];
}

int CoreChests::Fragments(float roll) { return MinFragments + Index(roll, MaxFragments - MinFragments + 1); }
