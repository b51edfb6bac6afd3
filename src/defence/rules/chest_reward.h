// What a chest, the wheel or an offer gives. First all of it is rolled, then it is credited, and then shown.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "rarity_rules.h"

enum class PieceKind { Heroe, Torre, Nucleo, Equipo, Mascota };
enum class ChestTier { Diario, Bronce, Plata, Oro };

struct PieceReward {
  std::string id;
  PieceKind kind = PieceKind::Heroe;
  PieceRarity rarity = PieceRarity::Comun;
  int count = 0;

  bool operator==(const PieceReward&) const = default;
};

struct ChestReward {
  ChestTier tier = ChestTier::Diario;
  std::vector<PieceReward> pieces{};
  int blueprints = 0, gold = 0, diamonds = 0;
  int keys = 0, tokens = 0;              // for chests and for the wheel
  int freeChests = 0;                    // daily ones, opened when this is credited
  std::optional<int> equipmentRarity{};  // of a piece of equipment, in the order of the bag's rarities

  // Filled when it is credited.
  std::vector<ChestReward> opened{};
  std::string equipmentItemId{};

  bool operator==(const ChestReward&) const = default;
};
