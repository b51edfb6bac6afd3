// What is paid for an item that one throws away.
#pragma once
#include <algorithm>
#include <array>

namespace ItemScrap {

constexpr std::array GoldByRarity{10, 25, 60, 100, 150};  // in the order of the bag's rarities

constexpr int GoldFor(int rarityIndex) { return GoldByRarity[std::size_t(std::clamp(rarityIndex, 0, 4))]; }

}  // namespace ItemScrap
