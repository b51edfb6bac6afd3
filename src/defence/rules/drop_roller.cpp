#include "drop_roller.h"

#include <algorithm>
#include <cmath>

namespace {

int Multiplied(int count, float multiplier) {
  return std::max(1, int(std::min(std::round(float(count) * multiplier), 1e9f)));
}

}  // namespace

std::vector<DroppedLoot> DropRoller::Roll(std::span<const DropEntry> table, const RandomSource& random,
                                          float amountMultiplier, float extraChatarraMultiplier) {
  std::vector<DroppedLoot> loot;
  for (const auto& [kind, chance, min, max] : table) {
    if (!(chance > 0) || !(random() < chance)) continue;
    const int minCount = std::max(1, std::min(min, max)), maxCount = std::max(minCount, std::max(min, max));
    int count = std::min(minCount + int(random() * (maxCount - minCount + 1.)), maxCount);
    if (kind != DropKind::Diamonds && kind != DropKind::Chest)
      count = Multiplied(count, std::max(0.f, amountMultiplier) *
                                    (kind == DropKind::Chatarra ? std::max(0.f, extraChatarraMultiplier) : 1));
    loot.push_back({kind, count});
  }
  return loot;
}
