// The gold that levels of heroes and other collectibles cost, and the quick slots that a hero's levels unlock. The
// game doesn't use `Sockets` or `Modificador`.
#pragma once
#include "rarity_rules.h"

namespace HeroLevels {

enum class QuickSlot { Consumible1, Consumible2, Consumible3, Mascota, Modificador };

struct SocketCounts {
  int items, runes;

  bool operator==(const SocketCounts&) const = default;
};

constexpr int GoldPerLevel = 100;

constexpr int GoldToLevelUp(int heroLevel) {
  return heroLevel < RarityRules::MaxLevel ? RarityRules::ClampLevel(heroLevel) * GoldPerLevel : 0;
}

constexpr int QuickSlotLevel(QuickSlot slot) {  // the hero's level in the account that unlocks the slot
  switch (slot) {
    case QuickSlot::Consumible3:
      return 5;
    case QuickSlot::Mascota:
      return 10;
    case QuickSlot::Modificador:
      return 20;
    default:
      return 1;
  }
}
constexpr bool IsOpen(QuickSlot slot, int heroLevel) {
  return RarityRules::ClampLevel(heroLevel) >= QuickSlotLevel(slot);
}

constexpr SocketCounts Sockets(int heroLevel) {
  if (heroLevel < 5) return {1, 0};
  if (heroLevel < 10) return {2, 0};
  if (heroLevel < 20) return {2, 1};
  if (heroLevel < 35) return {3, 1};
  if (heroLevel < 50) return {3, 2};
  return {4, 2};
}

}  // namespace HeroLevels
