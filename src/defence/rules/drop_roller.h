// What a monster leaves behind when it dies in a defence.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "random_source.h"

enum class DropKind { Yema, Chatarra, Diamonds, Chest, Oro };

struct DropEntry {
  DropKind kind;
  float chance;
  int min, max;
};

struct DroppedLoot {
  DropKind kind;
  int count;

  bool operator==(const DroppedLoot&) const = default;
};

namespace DropRoller {

constexpr std::array DefaultTable{
    DropEntry{DropKind::Yema, .6f, 2, 4},
    DropEntry{DropKind::Chatarra, .4f, 1, 3},
    DropEntry{DropKind::Diamonds, .02f, 1, 1},
    DropEntry{DropKind::Chest, .04f, 1, 1},
};

// Each row by itself: one number for whether it drops, and a second for how much. Diamonds and chests aren't
// multiplied, and of the rest there is always at least one.
std::vector<DroppedLoot> Roll(std::span<const DropEntry> table, const RandomSource& random, float amountMultiplier,
                              float chatarraMultiplier);

}  // namespace DropRoller
