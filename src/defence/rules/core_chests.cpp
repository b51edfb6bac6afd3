#include "core_chests.h"

#include <vector>

namespace {

int Index(float roll, int count) { return std::clamp(int(float(count) * roll), 0, count - 1); }

}  // namespace

int CoreChests::PickSkin(std::span<const CoreSkinProgress> catalog, float roll) {
  std::vector<int> candidates;
  int maxFragments = 0;
  for (int i = 0; i < int(catalog.size()); ++i) {
    const auto& [owned, fragments] = catalog[std::size_t(i)];
    if (owned || fragments < maxFragments) continue;
    if (fragments > maxFragments) candidates.clear();
    maxFragments = fragments;
    candidates.push_back(i);
  }
  return candidates.empty() ? none : candidates[std::size_t(Index(roll, int(candidates.size())))];
}

int CoreChests::Fragments(float roll) { return MinFragments + Index(roll, MaxFragments - MinFragments + 1); }
