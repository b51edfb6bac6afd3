// What the daily wheel gives.
#pragma once
#include "chest_rolls.h"

namespace WheelPrizes {

// In the order of its fields. Blueprints buy nothing so far, so their field pays gold.
enum class Prize { OroPequeno, Piezas, OroMediano, Llaves, Planos, OroGrande, PiezasDobles, CofreDiario };
constexpr std::array Weights{22, 16, 14, 12, 12, 8, 10, 6};
constexpr int TotalWeight = 100;

Prize Spin(const RandomSource& random);
ChestReward Reward(Prize prize, ChestRolls::Candidates candidates, const RandomSource& random);

}  // namespace WheelPrizes
