#include "avatar_lives.h"

#include <algorithm>
#include <stdexcept>

AvatarLives::AvatarLives(const Rules& rules) : rules(rules), hearts(rules.startingHearts) {
  if (rules.startingHearts < 0 || !(rules.respawnSeconds >= 0 && rules.reviveOfferSeconds >= 0) ||
      rules.diamondBaseCost < 0 || rules.diamondCostStep < 0)
    throw std::invalid_argument("hearts, times and prices of a hero can't be negative");
}

void AvatarLives::Enter(AvatarLifeState next, float duration) {
  state = next;
  remaining = duration;
}

void AvatarLives::Died() {
  if (state != AvatarLifeState::Alive) return;
  ++deaths;
  if (hearts < 1) return Enter(AvatarLifeState::AwaitingRevive, rules.reviveOfferSeconds);
  --hearts;
  Enter(AvatarLifeState::Respawning, rules.respawnSeconds);
}

AvatarLivesEvent AvatarLives::Tick(float deltaTime) {
  const bool returns = state == AvatarLifeState::Respawning;
  if (!returns && state != AvatarLifeState::AwaitingRevive) return AvatarLivesEvent::None;
  remaining = std::max(0.f, remaining - std::max(0.f, deltaTime));
  if (remaining > 0) return AvatarLivesEvent::None;
  Enter(returns ? AvatarLifeState::Alive : AvatarLifeState::Out);
  return returns ? AvatarLivesEvent::Respawn : AvatarLivesEvent::ReviveOfferExpired;
}

bool AvatarLives::ReviveWithVideo() {
  if (!CanReviveWithVideo()) return false;
  videoUsed = true;
  Enter(AvatarLifeState::Alive);
  return true;
}

std::optional<int> AvatarLives::ReviveWithDiamonds(int diamondsAvailable) {
  const int cost = NextDiamondCost();
  if (state != AvatarLifeState::AwaitingRevive || diamondsAvailable < cost) return {};
  ++diamondRevives;
  Enter(AvatarLifeState::Alive);
  return cost;
}

bool AvatarLives::DeclineRevive() {
  if (state != AvatarLifeState::AwaitingRevive) return false;
  Enter(AvatarLifeState::Out);
  return true;
}
