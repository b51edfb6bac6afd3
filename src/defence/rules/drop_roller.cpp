#include "drop_roller.h"

#include <algorithm>
#include <cmath>

namespace {

int Multiplied(int count, float multiplier) {
  return std::max(1, int(std::min(std::round(float(count) * multiplier), 1e9f)));
}

}  // namespace

std::vector<DroppedLoot> DropRoller::Roll(std::span<const DropEntry> table, const RandomSource& random,
                                          float amountMultiplier, float chatarraMultiplier) {
  std::vector<DroppedLoot> loot;
  for (const auto& [kind, chance, min, max] : table) {
    if (!(chance > 0) || !(random() < chance)) continue;
    const int least = std::max(1, std::min(min, max)), most = std::max(least, std::max(min, max));
    int count = std::min(least + int(random() * (most - least + 1.)), most);
    if (kind != DropKind::Diamonds && kind != DropKind::Chest)
      count = Multiplied(count, std::max(0.f, amountMultiplier) *
                                    (kind == DropKind::Chatarra ? std::max(0.f, chatarraMultiplier) : 1));
    loot.push_back({kind, count});
  }
  return loot;
}
