// Chests, the wheel, and whatever else a `ChestReward` holds. It is credited before anybody shows it.
#pragma once
#include <QString>

#include "chest_rolls.h"
#include "request_result.h"
#include "wheel_prizes.h"

namespace ProgressionAccount {

constexpr int KeysForChest = 10, DiamondsForKey = 5, DiamondsForToken = 20;

int Keys();
int Tokens();
inline bool CanOpenDailyChest() { return Keys() >= KeysForChest; }
inline bool CanSpin() { return Tokens() > 0; }

std::optional<ChestReward> OpenDailyChest();  // none: too few keys

std::vector<ChestReward> GrantMapChests(int stars);  // of a defence that was won

struct WheelSpin {
  WheelPrizes::Prize prize;
  ChestReward reward;
};
std::optional<WheelSpin> SpinWheel();  // none: no token

// Fills in what comes of it: the free chests, and which piece of equipment it is.
void Apply(ChestReward& reward);

// All heroes, towers and so on of which pieces can be found.
std::vector<PieceCandidate> PieceCandidates();

RequestResult BuyKeys(int count);    // "0": none asked for; "1": too few diamonds
RequestResult BuyTokens(int count);  // the same

}  // namespace ProgressionAccount
