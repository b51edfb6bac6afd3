#include "run_endings.h"

#include "audio_manager.h"
#include "end_game_view.h"
#include "level_up_flow.h"
#include "pause_menu_view.h"
#include "pvp_end_view.h"
#include "pvp_score_tally.h"
#include "revive_menu_view.h"
#include "run_owner.h"
#include "run_questions.h"
#include "run_screen.h"
#include "settings_view.h"

namespace {

constexpr int unknownPlace = 99;

template <class T> void Hide(const Ref<T>& view) {
  if (view) Destroy(view->object());
}

// It silences the music and the fight, so it mustn't outlast its screen.
void EndJingle() {
  for (const auto& voice : sounds->Voices())
    if (voice->Played().role->name == "jingle") voice->Stop();
}

// The screen may have none bound, or none yet.
Ref<CharacterEntity> OwnHero() {
  if (const Ref<CharacterEntity> bound = runScreen->GetCharacterEntity()) return bound;
  for (const Ref<CharacterEntity>& hero : FindAll<CharacterEntity>())
    if (matchRules->IsReady() && hero->IsNetworked() && hero->HasInput()) return hero;
  return {};
}

}  // namespace

void RunEndings::Awake() {
  PvpScoreTally::Reset();
  quests.Begin();
}

void RunEndings::OnDestroy() {
  HidePauseMenu();
  HideRevivePanel();
  HideEndGameScreen();
  Hide(pvpEndScreen);
}

void RunEndings::OnClickTogglePauseGame() {
  if (!*GameplayManager::Singleton)
    return WriteLog(Log::Level::Error, LogName(), "GameplayManager Singleton is not available.");
  if (SettingsView::CloseOpen()) return;
  if (pauseMenu) return HidePauseMenu();
  if (Run().questions->IsOpen() || IsEndScreenOpen()) return;
  pauseMenu = openPauseMenu ? openPauseMenu() : Open<PauseMenuView>();
  pauseMenu->endings = *this;
  AudioManager::Singleton->PlayAudio("popup", "master");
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

// An end may be told when it happens and again when it is booked: it is seen and heard coming only once.
void RunEndings::DisplayEndGameScreen(bool won, bool resultSaved) {
  if (Run().isPvp) return ShowPvpEndScreen(-1);  // the line is lost: else its rules say how it has ended
  const Ref<LevelUpFlow> levelUps = object().Find<LevelUpFlow>();
  levelUps->ClosePerkChoiceForMatchEnd();
  HidePauseMenu();
  HideRevivePanel();
  if (endGameScreen && endGameScreen->won != won) HideEndGameScreen();
  if (!endGameScreen) {
    endGameScreen = Open<EndGameView>();
    endGameScreen->endings = *this;
    AudioManager::Singleton->PlayAudio(won ? "victory" : "defeat", "master");
  }
  endGameScreen->Show(won, runScreen->GetCharacterEntity(), resultSaved, levelUps->endHero,
                      levelUps->endHeroLevel);
  ShowReviveButton(false);
}

void RunEndings::ShowPvpEndScreen(int winnerTeam, QList<int> finalScores, int myPlacement) {
  object().Find<LevelUpFlow>()->ClosePerkChoiceForMatchEnd();
  HidePauseMenu();
  HideRevivePanel();
  if (myPlacement < 1) myPlacement = unknownPlace;

  const bool isNews = !pvpEndScreen;
  if (isNews) pvpEndScreen = Open<PvpEndView>();
  pvpEndScreen->endings = *this;
  const Ref<CharacterEntity> hero = OwnHero();
  pvpEndScreen->Show(winnerTeam, hero ? hero->TeamId() : 0, finalScores, myPlacement, hero);
  const char* const sound = pvpEndScreen->isGood   ? "match-victory"
                            : pvpEndScreen->isDraw ? "popup"
                                                   : "match-defeat";
  if (isNews) AudioManager::Singleton->PlayAudio(sound, "master");
}

void RunEndings::LookOn() {
  Hide(pvpEndScreen);
  EndJingle();
  if (lookOn) lookOn();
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
  const bool couldGoOn = run && !run->IsPvp() && !run->IsRunnerActive() && !run->IsMatchFinished();
  if (couldGoOn && IsEndScreenOpen()) run->AbandonAfterDefeat();
  runOwner->ReturnToMainMenu();
}
