// What is in the chests that a won defence and the collected keys bring. The wheel and the offers roll their
// pieces here too.
#pragma once
#include <array>
#include <span>

#include "chest_reward.h"
#include "random_source.h"

// Something of which pieces can be found.
struct PieceCandidate {
  std::string id;
  PieceKind kind = PieceKind::Heroe;
  PieceRarity rarity = PieceRarity::Comun;
  bool owned = false;

  bool operator==(const PieceCandidate&) const = default;
};

namespace ChestRolls {

using Candidates = std::span<const PieceCandidate>;

// The longer nothing rare was found, the surer it is in the next daily chest.
float PityChance(int chestsWithout);
constexpr bool IsHigh(PieceRarity rarity) { return rarity > PieceRarity::Raro; }

struct DailyRoll {
  ChestReward reward;
  int chestsWithout;  // in a row by now
};
DailyRoll DailyChest(Candidates candidates, int chestsWithout, const RandomSource& random);

// Pieces of one thing, rather of something owned. None if nothing can be found.
std::optional<PieceReward> Stack(Candidates candidates, bool tryHigh, const RandomSource& random);
std::vector<PieceCandidate> PickKind(Candidates candidates, const RandomSource& random);  // all of one kind

int StarsFromCore(bool everDamaged, bool endsDamaged);
std::vector<ChestReward> MapChests(int stars, const RandomSource& random);
std::optional<int> EquipmentRarity(ChestTier tier, const RandomSource& random);

int Range(const RandomSource& random, int min, int max);  // both included; draws nothing if they are the same

}  // namespace ChestRolls
