#include "avatar_lives.h"

#include <algorithm>
#include <stdexcept>

AvatarLives::AvatarLives(const Rules& rules) : rules(rules), hearts(rules.startingHearts) {
  if (rules.startingHearts < 0 || !(rules.respawnSeconds >= 0 && rules.reviveOfferSeconds >= 0) ||
      rules.diamondBaseCost < 0 || rules.diamondCostStep < 0)
    throw std::invalid_argument("hearts, times and prices of a hero can't be negative");
}

void AvatarLives::EnterState(AvatarLifeState newState, float duration) {
  state = newState;
  remaining = duration;
}

void AvatarLives::Died() {
  if (state != AvatarLifeState::Alive) return;
  ++deaths;
  if (hearts < 1) return EnterState(AvatarLifeState::AwaitingRevive, rules.reviveOfferSeconds);
  --hearts;
  EnterState(AvatarLifeState::Respawning, rules.respawnSeconds);
}

AvatarLivesEvent AvatarLives::Tick(float deltaTime) {
  const bool isRespawning = state == AvatarLifeState::Respawning;
  if (!isRespawning && state != AvatarLifeState::AwaitingRevive) return AvatarLivesEvent::None;
  remaining = std::max(0.f, remaining - std::max(0.f, deltaTime));
  if (remaining > 0) return AvatarLivesEvent::None;
  EnterState(isRespawning ? AvatarLifeState::Alive : AvatarLifeState::Out);
  return isRespawning ? AvatarLivesEvent::Respawn : AvatarLivesEvent::ReviveOfferExpired;
}

bool AvatarLives::ReviveWithVideo() {
  if (!CanReviveWithVideo()) return false;
  videoUsed = true;
  EnterState(AvatarLifeState::Alive);
  return true;
}

std::optional<int> AvatarLives::ReviveWithDiamonds(int diamondsAvailable) {
  const int cost = NextDiamondCost();
  if (state != AvatarLifeState::AwaitingRevive || diamondsAvailable < cost) return {};
  ++diamondRevives;
  EnterState(AvatarLifeState::Alive);
  return cost;
}

bool AvatarLives::DeclineRevive() {
  if (state != AvatarLifeState::AwaitingRevive) return false;
  EnterState(AvatarLifeState::Out);
  return true;
}
