// What interrupts a run or ends it: the pause, the wait for a revival, the result. It decides when each is shown
// and tells the run. On the object of the in-run screen, beside its `LevelUpFlow`.
#pragma once
#include <QList>
#include <functional>

#include "component.h"
#include "quest_steps.h"

class EndGameView;
class PauseMenuView;
class PvpEndView;
class ReviveMenuView;

class RunEndings : public Component {
 public:
  std::function<Ref<PauseMenuView>()> openPauseMenu;  // where a run has one of its own
  std::function<void()> lookOn;                       // where who is out of a match can watch the others
  QuestSteps quests;                                  // that this run has taken
  std::function<void()> playAgain;                    // where home leads on to the next match, if he wants one

  bool IsPauseMenuOpen() const { return bool(pauseMenu); }
  bool IsReviveOpen() const { return bool(revivePanel); }
  bool IsEndScreenOpen() const { return endGameScreen || pvpEndScreen; }

  void OnClickTogglePauseGame();  // the pause button and its key
  void HidePauseMenu();

  // With others, a fallen hero waits.
  void ShowRevivePanel(int seconds);
  void UpdateReviveCountdown(int seconds);
  void HideRevivePanel();

  // Alone, he gets up from the result as long as revivals are left.
  void DisplayEndGameScreen(bool won, bool resultSaved = false);
  void HideEndGameScreen();
  void SetEndScreenBusy(bool busy);
  void ShowReviveButton(bool on);
  void Revive();

  // Against others. No winner: below 0.
  void ShowPvpEndScreen(int winnerTeam, QList<int> finalScores = {}, int myPlacement = -1);
  void LookOn();

  void ReturnToMainMenu();

  void Awake() override;
  void OnDestroy() override;

 private:
  Ref<PauseMenuView> pauseMenu;
  Ref<ReviveMenuView> revivePanel;
  Ref<EndGameView> endGameScreen;
  Ref<PvpEndView> pvpEndScreen;
};
