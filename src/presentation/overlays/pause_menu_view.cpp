#include "pause_menu_view.h"

#include "gameplay_manager.h"
#include "match_services.h"
#include "overlay_keys.h"
#include "popup_text.h"
#include "pvp_score_tally.h"
#include "run_course.h"
#include "run_endings.h"
#include "run_owner.h"
#include "run_screen.h"
#include "settings_view.h"

void PauseMenuView::OnEnable() {
  Refresh();
  if (!online) pause = game().Hold();
}

void PauseMenuView::Update() {
  Refresh();
  if (!SettingsView::IsOpen() && IsGoldButtonKeyPressed()) asksSurrender ? CancelSurrender() : Resume();
}

void PauseMenuView::Refresh() {
  const GameplayManager& run = **GameplayManager::Singleton;
  const Ref<CharacterEntity> hero = runScreen->GetCharacterEntity();
  online = run.IsRunnerActive();
  elapsed = PopupText::Clock(SecondsLasted(run));
  kills = run.GetMonstersKilled();
  gold = GoldFound(run);
  keeps = WhatADefeatKeeps();
  level = hero ? hero->GetCurrentLevel() : 1;
  perks = BuildOf(hero);
  if (run.isPvp) ShowMatch();
}

void PauseMenuView::ShowMatch() {
  const PvpModeData& mode = PlayedMode();
  const Ref<CharacterEntity> hero = runScreen->GetCharacterEntity();
  const PvpScoreTally::Entry own = PvpScoreTally::Of(hero);
  rules = mode.GetRulesSummary();
  elapsed = mode.GetMatchTimeSeconds() > 0 ? PopupText::Clock(matchStandings->TimeLeft()) : QString();
  kills = own.kills;
  deaths = own.deaths;
  isOut = endings && endings->lookOn;
  hasLevels = !(*GameplayManager::Singleton)->xpToNextLevel.isEmpty();
}

void PauseMenuView::Resume() {
  Do([&] { endings->OnClickTogglePauseGame(); });
}

void PauseMenuView::ShowSettings() {
  Do([&] {
    if (!SettingsView::IsOpen()) Open<SettingsView>();
  });
}

void PauseMenuView::AskSurrender() {
  Do([&] { isOut ? endings->ReturnToMainMenu() : void(asksSurrender = true); });
}

void PauseMenuView::CancelSurrender() {
  Do([&] { asksSurrender = confirmBusy; });
}

void PauseMenuView::ConfirmSurrender() {
  Do([&] {
    if (!asksSurrender || std::exchange(confirmBusy, true)) return;
    GameplayManager& run = **GameplayManager::Singleton;
    if (run.Surrender()) return runner->Leave();  // the others go on without him, also where he led them
    runOwner->ReturnToMainMenu();
  });
}
