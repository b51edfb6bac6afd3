#include "revive_panel.h"

#include "audio_manager.h"
#include "avatar_respawn.h"
#include "build_controller.h"
#include "day_night_cycle.h"
#include "hero_panel.h"
#include "overlay_keys.h"
#include "tend_controller.h"
#include "ui_gameplay.h"

namespace {

constexpr int freePrice = -1;
constexpr double longestGuard = 3;  // s; longer than usual, because a press costs diamonds or the hero

AvatarRespawn& Respawns() { return **AvatarRespawn::Active; }

}  // namespace

void RevivePanel::Update() {
  using enum AvatarLifeState;
  const AvatarLives& lives = Respawns().Lives;
  const AvatarLifeState state = lives.State();
  if (std::exchange(lastState, state) != state) {
    fullSeconds = std::max(1.f, lives.TimeRemaining());
    if (state == AwaitingRevive) AudioManager::Singleton->PlayAudio("popup", "master");
  }
  const bool isVisible = (*DayNightCycle::Active)->IsRunning() && !game().IsPaused();
  const bool wasOffered = isOffered, hadSheet = isSheetOpen, wasPlacing = isPlacing;
  isRespawning = isVisible && state == Respawning;
  isOffered = isVisible && state == AwaitingRevive;
  const Ref<UIGameplay>& run = *UIGameplay::Singleton;
  const bool isStatSheetOpen = run && run->heroPanel->isSheetOpen;
  isOutOfRun =
      isVisible && state == Out && !TendController::Selected() && !Building().IsBusy() && !isStatSheetOpen;
  isPlacing = Building().IsPlacing();
  isSheetOpen = TendController::Selected() || (Building().DrawerOpen() && !isPlacing);
  // On phones, the panel covers the walking stick. A thumb that lets go of it may come back at once.
  const bool hasStopped = std::exchange(isWalking, input->sticks["walk"].held) && !isWalking;
  if (isOffered != wasOffered || isSheetOpen != hadSheet || isPlacing != wasPlacing || hasStopped)
    guard.Start(real().now, longestGuard);
  // The player may still be fighting, or tapping on something that covered the buttons.
  const bool wasJustPressed =
      WasAnyPointerJustPressed() || WasEnterJustPressed() || input->keys.JustPressed(Qt::Key_X);
  takesPresses = guard.UpdateAndCheckIfOver(real().now, wasJustPressed);
  seconds = int(std::ceil(lives.TimeRemaining()));
  fill = std::clamp(lives.TimeRemaining() / fullSeconds, 0.f, 1.f);
  price = lives.CanReviveWithVideo() ? freePrice : lives.NextDiamondCost();
  showsKeys = input->PlayerUsesKeyboard();
  if (isOffered) HandleKeys();
}

void RevivePanel::HandleKeys() {
  if (WasConfirmKeyJustPressed()) Revive();
  if (input->keys.JustPressed(Qt::Key_X)) Decline();
}

void RevivePanel::Respond(bool accepts) {
  RunSafely([&] {
    if (!isOffered || !takesPresses) return;
    const bool isAccepted =
        accepts ? Respawns().ReviveWithVideo() || Respawns().ReviveWithDiamonds() : Respawns().DeclineRevive();
    if (!isAccepted) AudioManager::Singleton->PlayAudio("refused", "master");
  });
}

void RevivePanel::Revive() { Respond(true); }
void RevivePanel::Decline() { Respond(false); }
