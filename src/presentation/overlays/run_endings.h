// What interrupts a run or ends it: the pause, the wait for a revival, the result. It decides when each is shown
// and tells the run. On the object of the in-run screen, beside its `LevelUpFlow`.
#pragma once
#include "component.h"

class RunResult;

class RunEndings : public Component {
 public:
  bool IsPauseMenuOpen() const;
  bool IsReviveOpen() const { return false; }
  bool IsEndScreenOpen() const { return bool(result); }

  void OnClickTogglePauseGame();  // the pause button and its key
  void HidePauseMenu();

  void DisplayEndGameScreen(bool won);
  void HideEndGameScreen();
  void ShowReviveButton(bool on);

 private:
  Ref<RunResult> result;
};
