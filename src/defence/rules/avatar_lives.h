// The hearts of a hero who defends a base. While he has some, he comes back by himself; after that he has to be
// revived, and if nobody does, the base fights on without him.
#pragma once
#include <optional>

enum class AvatarLifeState { Alive, Respawning, AwaitingRevive, Out };
enum class AvatarLivesEvent { None, Respawn, ReviveOfferExpired };

class AvatarLives {
 public:
  struct Rules {
    int startingHearts = 2;
    float respawnSeconds = 10, reviveOfferSeconds = 10;
    int diamondBaseCost = 10, diamondCostStep = 5;  // each revival costs more than the one before
  };
  explicit AvatarLives(const Rules& rules);

  int StartingHearts() const { return rules.startingHearts; }
  int Hearts() const { return hearts; }  // no revival gives one back
  AvatarLifeState State() const { return state; }
  float TimeRemaining() const { return remaining; }  // s, until he is back or out
  int Deaths() const { return deaths; }
  bool CanReviveWithVideo() const { return state == AvatarLifeState::AwaitingRevive && !videoUsed; }
  int NextDiamondCost() const { return rules.diamondBaseCost + rules.diamondCostStep * diamondRevives; }

  void Died();
  AvatarLivesEvent Tick(float deltaTime);
  bool ReviveWithVideo();                                        // once a run
  std::optional<int> ReviveWithDiamonds(int diamondsAvailable);  // what it costs, if he can pay
  bool DeclineRevive();

 private:
  void Enter(AvatarLifeState next, float duration = 0);

  Rules rules;
  int hearts, deaths = 0, diamondRevives = 0;
  AvatarLifeState state = AvatarLifeState::Alive;
  float remaining = 0;
  bool videoUsed = false;
};
