// What interrupts a run or ends it: the pause, the wait for a revival, the result. It decides when each is shown
// and tells the run. On the object of the in-run screen, beside its `LevelUpFlow`.
#pragma once
#include <functional>

#include "component.h"

class EndGameView;
class PauseMenuView;
class ReviveMenuView;
class Screen;

class RunEndings : public Component {
 public:
  std::function<Ref<PauseMenuView>()> openPauseMenu;  // where a run has one of its own

  bool IsPauseMenuOpen() const { return bool(pauseMenu); }
  bool IsReviveOpen() const { return bool(revivePanel); }
  bool IsEndScreenOpen() const { return endGameScreen || ownResult; }

  void OnClickTogglePauseGame();  // the pause button and its key
  bool PauseAlone();              // for who has turned away; false: there is no need, or others play along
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

  // That of a run which shows its end itself
  void ShowOwnResult(const Ref<Screen>& result);

  void ReturnToMainMenu();

  void Start() override;
  void OnDestroy() override;

 private:
  void MakeRoom();
  Task<> RehearseRevival();

  Ref<PauseMenuView> pauseMenu;
  Ref<ReviveMenuView> revivePanel;
  Ref<EndGameView> endGameScreen;
  Ref<Screen> ownResult;
};
