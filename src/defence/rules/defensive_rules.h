// Towers and the core as collectibles: their rarity, which towers every player owns from the start, and what the
// core's levels add.
#pragma once
#include "arrow_elements.h"
#include "rarity_rules.h"
#include "structure_stats.h"

namespace DefensiveRules {

constexpr std::string_view CoreId = "nucleo";
constexpr PieceRarity CoreRarity = PieceRarity::Comun;
constexpr float CoreHealthPerLevel = .03f;
constexpr std::array StarterTowers{ArrowElements::StructureId, std::string_view("mortero_yema")};

constexpr bool IsStarterTower(std::string_view id) { return std::ranges::count(StarterTowers, id) > 0; }

constexpr float CoreHealthMultiplier(int level) {
  return 1 + CoreHealthPerLevel * float(RarityRules::ClampLevel(level) - 1);
}

constexpr PieceRarity FromStructure(StructureRarity rarity) {
  switch (rarity) {
    case StructureRarity::Epic:
      return PieceRarity::Epico;
    case StructureRarity::Rare:
      return PieceRarity::Raro;
    default:
      return PieceRarity::Comun;
  }
}

}  // namespace DefensiveRules
