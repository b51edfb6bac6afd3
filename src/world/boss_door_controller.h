// The door behind which the map's boss waits. A hero who stays before it for some seconds pays its fee, and the
// boss comes before his time. Each player has his own countdown; the authority takes the fee and opens for all.
#pragma once
#include "model.h"
#include "network.h"
#include "price_panel.h"
#include "world_data.h"

class BossDoorController : public NetworkComponent, public DoorData {
  void OnOpened();
  void OnRequestOpen(Sender sender);

 public:
  static constexpr float secondsOpen = 5;  // then it is gone

  Property<bool, &BossDoorController::OnOpened> isDoorOpened{this};
  RemoteCall<&BossDoorController::OnRequestOpen> RPC_RequestOpen{this, From::Anyone, To::Authority};

  Ref<GameObject> detectionPoint;  // none: the door
  Ref<PricePanel> panel;
  Ref<Model> model;

  void OnEnable() override;
  void Update() override;

 private:
  Vector3 Threshold() const { return detectionPoint ? detectionPoint->Position() : object().Position(); }
  void CountDown();
  void Reset();
  void Play(const SoundName& clip) const;
  void OpenLeaves(float degrees);
  void Swing();

  float currentTimer = 0, openFor = 0;  // s
  bool playerInside = false;
  int lastSecondTick = -1;
};
