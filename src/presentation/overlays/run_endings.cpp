#include "run_endings.h"

#include "audio_manager.h"
#include "dialogue_manager.h"
#include "end_game_view.h"
#include "leaving_question.h"
#include "level_up_flow.h"
#include "pause_menu_view.h"
#include "revive_menu_view.h"
#include "run_kind.h"
#include "run_owner.h"
#include "run_questions.h"
#include "run_screen.h"
#include "settings_view.h"

namespace {

template <class T> void Hide(const Ref<T>& view) {
  if (view) Destroy(view->object());
}

// It silences the music and the fight, so it mustn't outlast its screen.
void EndJingle() {
  for (const auto& voice : sounds->Voices())
    if (voice->Played().role->name == "jingle") voice->Stop();
}

}  // namespace

void RunEndings::Start() {
  if (runner->IsRunning()) RehearseRevival().Detach();
}

// The first fall among others finds all that its panel is drawn with.
Task<> RunEndings::RehearseRevival() {
  constexpr double painting = 2, rehearsal = .15;  // s: until the map is there, and for some pictures
  co_await real().Wait(painting);
  const Ref<ReviveMenuView> panel = Open<ReviveMenuView>();
  panel->rehearses = true;
  co_await real().Wait(rehearsal);
  Hide(panel);
}

// By then the music of the loading screen has taken the place of any other jingle.
void RunEndings::OnDestroy() {
  HidePauseMenu();
  HideRevivePanel();
  Hide(endGameScreen);
  Hide(ownResult);
}

void RunEndings::OnClickTogglePauseGame() {
  if (!*GameplayManager::Singleton)
    return WriteLog(Log::Level::Error, LogName(), "GameplayManager Singleton is not available.");
  if (LeavingQuestion::CloseOpen() || SettingsView::CloseOpen()) return;
  if (pauseMenu) return HidePauseMenu();
  if (Run().questions->IsOpen() || IsEndScreenOpen()) return;
  pauseMenu = openPauseMenu ? openPauseMenu() : Open<PauseMenuView>();
  pauseMenu->endings = *this;
  AudioManager::Singleton->PlayAudio("popup", "master");
}

bool RunEndings::PauseAlone() {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  const bool isPlaying = run && run->character && run->GameRunning() && !runOwner->IsLoading();
  if (!isPlaying || run->IsRunnerActive() || run->IsPaused() || DialogueManager::IsInTheWay()) return false;
  OnClickTogglePauseGame();
  return IsPauseMenuOpen();
}

void RunEndings::HidePauseMenu() {
  SettingsView::CloseOpen();
  Hide(pauseMenu);
}

void RunEndings::ShowRevivePanel(int seconds) {
  if (IsEndScreenOpen()) return;
  if (!revivePanel) revivePanel = Open<ReviveMenuView>();
  revivePanel->Begin(seconds);
  UpdateReviveCountdown(seconds);
}

void RunEndings::UpdateReviveCountdown(int seconds) {
  if (seconds < 1) return HideRevivePanel();
  if (revivePanel) revivePanel->Tick(seconds);
}

void RunEndings::HideRevivePanel() { Hide(revivePanel); }

void RunEndings::MakeRoom() {
  object().Find<LevelUpFlow>()->ClosePerkChoiceForMatchEnd();
  HidePauseMenu();
  HideRevivePanel();
}

// An end may be told when it happens and again when it is booked: it is seen and heard coming only once.
void RunEndings::DisplayEndGameScreen(bool won, bool resultSaved) {
  if (runKind->HasOwnEnd())
    return runKind->ShowAborted();  // the line is lost: else its rules say how it has ended
  MakeRoom();
  if (endGameScreen && endGameScreen->won != won) HideEndGameScreen();
  if (!endGameScreen) {
    endGameScreen = Open<EndGameView>();
    endGameScreen->endings = *this;
    AudioManager::Singleton->PlayAudio(won ? "victory" : "defeat", "master");
  }
  const Ref<LevelUpFlow> levelUps = object().Find<LevelUpFlow>();
  endGameScreen->Show(won, runScreen->GetCharacterEntity(), resultSaved, levelUps->endHero,
                      levelUps->endHeroLevel);
  ShowReviveButton(false);
}

void RunEndings::ShowOwnResult(const Ref<Screen>& result) {
  MakeRoom();
  ownResult = result;
}

void RunEndings::HideEndGameScreen() {
  Hide(endGameScreen);
  EndJingle();
}

void RunEndings::SetEndScreenBusy(bool busy) {
  if (endGameScreen) endGameScreen->SetBusy(busy);
}

void RunEndings::ShowReviveButton(bool on) {
  if (endGameScreen) endGameScreen->canRevive = on;
}

void RunEndings::Revive() {
  const Ref<CharacterEntity> hero = runScreen->GetCharacterEntity();
  if (!hero || hero->IsNetworked() || Run().reviveLimit < 1 || Run().IsMatchFinished()) return;
  --Run().reviveLimit;
  HideEndGameScreen();
  hero->CharacterRevive();
}

void RunEndings::ReturnToMainMenu() {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  const bool couldGoOn = run && !runKind->HasOwnEnd() && !run->IsRunnerActive() && !run->IsMatchFinished();
  if (couldGoOn && IsEndScreenOpen()) run->AbandonAfterDefeat();
  runOwner->ReturnToMainMenu();
}
