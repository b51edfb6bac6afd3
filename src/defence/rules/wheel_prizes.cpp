#include "wheel_prizes.h"

namespace {

constexpr int smallGold = 100;

ChestReward Pieces(int times, ChestRolls::Candidates candidates, const RandomSource& random) {
  auto stack = ChestRolls::Stack(ChestRolls::PickKind(candidates, random), false, random);
  if (!stack) return {.gold = smallGold};
  stack->count *= times;
  return {.pieces = {*stack}};
}

}  // namespace

WheelPrizes::Prize WheelPrizes::Spin(const RandomSource& random) {
  float left = float(random()) * TotalWeight;
  std::size_t prize = 0;
  while (prize + 1 < Weights.size() && left >= float(Weights[prize])) left -= float(Weights[prize++]);
  return Prize(prize);
}

ChestReward WheelPrizes::Reward(Prize prize, ChestRolls::Candidates candidates, const RandomSource& random) {
  switch (prize) {
    case Prize::OroPequeno:
    case Prize::Planos:
      return {.gold = smallGold};
    case Prize::OroMediano:
      return {.gold = 250};
    case Prize::OroGrande:
      return {.gold = 600};
    case Prize::Llaves:
      return {.keys = 5};
    case Prize::CofreDiario:
      return {.freeChests = 1};
    case Prize::Piezas:
      return Pieces(1, candidates, random);
    case Prize::PiezasDobles:
      return Pieces(2, candidates, random);
  }
  return {};
}
