#include "boss_door_controller.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "audio_manager.h"
#include "customer.h"
#include "game_effects_manager.h"

namespace {

constexpr float readFrom = 4;  // m from its circle; from afar the tag would stand among those of the screen
constexpr float swingSeconds = .7f, sinkSeconds = 1.2f;
constexpr float wideOpen = 130, doorRattle = 14;  // degrees
constexpr Vector3 tagOnDoor{0, 1, 0};             // m; there it hangs until a hero stands before it
constexpr float slack = 3;  // m that another player's hero may be from where the authority sees him

}  // namespace

void BossDoorController::OnEnable() {
  Reset();
  openFor = 0;
  playerInside = false;
  model->pose = {};
  panel->radius = detectionRadius;
  panel->price = goldCost;
}

void BossDoorController::Update() {
  if (isDoorOpened) return Swing();
  const Ref<GameplayManager> run = *GameplayManager::Singleton;
  if (run && HasAuthority() && run->HasBossCome()) isDoorOpened = true;  // nothing is left to pay for

  const bool wasInside = std::exchange(playerInside, IsCustomerWithin(Threshold(), detectionRadius));
  const bool canPay = CanAfford(goldCost);
  panel->isShown = IsCustomerWithin(Threshold(), detectionRadius + readFrom);
  panel->tagPlace = playerInside ? std::optional<Vector3>() : object().Position() + tagOnDoor;
  panel->isShort = playerInside && !canPay;
  if (playerInside && canPay) return CountDown();
  if (playerInside && !wasInside) Play(accessDeniedClip);
  Reset();
}

// It stands in a pause: who reads his cards before the door hasn't asked for the boss.
void BossDoorController::CountDown() {
  currentTimer += match().delta;
  if (currentTimer >= timeToActivate) {
    Reset();  // if the gold has gone meanwhile, he begins anew
    return RPC_RequestOpen();
  }
  if (int(currentTimer) > lastSecondTick) {
    lastSecondTick = int(currentTimer);
    Play(alarmClip);
  }
  panel->progress = currentTimer / timeToActivate;
  const float knock =
      1 - std::min((currentTimer - float(lastSecondTick)) * 3, 1.f);  // from within, with each beep
  OpenLeaves(doorRattle * knock);
}

void BossDoorController::OpenLeaves(float degrees) {
  model->pose[Limb::RightArm].yaw = degrees;
  model->pose[Limb::LeftArm].yaw = -degrees;
}

void BossDoorController::Reset() {
  currentTimer = panel->progress = 0;
  lastSecondTick = -1;
  model->pose = {};
}

void BossDoorController::Play(const SoundName& clip) const {
  AudioManager::Singleton->PlayAudio(clip.name, "vfx", object().Position());
}

void BossDoorController::OnRequestOpen(Sender sender) {
  const Ref<GameplayManager> run = *GameplayManager::Singleton;
  if (isDoorOpened || !run || !run->RunsWaves() || run->HasBossCome() || !CanAfford(goldCost)) return;
  if (!sender.isHere) {
    const Ref<NetworkObject> hero = networkObjects->HeroOf(sender.player);
    if (!hero || Distance(hero->object().Position(), Threshold()) > detectionRadius + slack) return;
  }
  if (goldCost > 0) run->IncrementGainGold(-goldCost);
  isDoorOpened = true;
  run->ActivateWorldBoss(object().Position());
}

void BossDoorController::OnOpened() {
  if (!isDoorOpened) return;
  Play(successClip);
  GameEffectsManager::SpawnEffect({{"door_open"}}, object().Position());
}

// Its leaves fly open; at last it sinks into the ground.
void BossDoorController::Swing() {
  panel->isShown = false;
  panel->radius = 0;
  openFor += time().delta;
  OpenLeaves(wideOpen * ease::OutBack(std::min(openFor / swingSeconds, 1.f)));
  const float sunk = std::clamp((openFor - secondsOpen) / sinkSeconds + 1, 0.f, 1.f);
  model->pose.whole.up = -ease::InQuad(sunk) * 1.1f;
  model->pose.whole.roll = sunk > 0 ? 1.5f * std::sin(openFor * 40) : 0;
  if (openFor >= secondsOpen && HasAuthority()) IsLive() ? Despawn(object()) : Destroy(object());
}
