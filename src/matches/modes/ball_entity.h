// The ball of a goal rush. Heroes kick it by running into it. It rolls where its authority is, along the ground
// and off whatever stands; the others see it there.
#pragma once
#include "network.h"

class CharacterEntity;
class FindLook;

class BallEntity : public NetworkComponent {
  void OnKicked(Sender, Vector3 from);

 public:
  static constexpr float radius = .45f;  // m
  static const Template ball;

  float kickForce = 18;              // m/s
  float kickDetectionRadius = 1.1f;  // m from its middle to a hero's side
  float kickCooldown = .2f;          // s
  float ballLinearDrag = 1.8f;       // share of its speed that it loses, a second
  float wallBounceForce = 4;         // m/s on top, off a wall

  Property<bool> NetIsActive{this, true};  // it can be kicked
  RemoteCall<&BallEntity::OnKicked> RPC_Kicked{this, From::Authority, To::All};

  Vector3 Place() const { return Flat(object().Position()); }
  void SetKickable(bool isKickable);
  void ResetToCenter(Vector3 center);

  void Awake() override;
  void Update() override;

 private:
  void TryKickNearbyCharacter();
  void Roll(float seconds);

  Ref<FindLook> look;
  Vector3 velocity, lastPlace;
  double nextKick = 0;  // s of the match
};
