#include "run_endings.h"

#include "gameplay_manager.h"
#include "level_up_flow.h"
#include "run_pause.h"
#include "run_result.h"

bool RunEndings::IsPauseMenuOpen() const { return !FindAll<RunPause>().empty(); }

void RunEndings::OnClickTogglePauseGame() {
  if (IsPauseMenuOpen()) return HidePauseMenu();
  if (!IsEndScreenOpen() && !object().Find<LevelUpFlow>()->IsChoiceOpen()) Open<RunPause>();
}

void RunEndings::HidePauseMenu() {
  for (const auto& menu : FindAll<RunPause>()) Destroy(menu->object());
}

void RunEndings::DisplayEndGameScreen(bool won) {
  HideEndGameScreen();
  object().Find<LevelUpFlow>()->ClosePerkChoiceForMatchEnd();
  result = Open<RunResult>();
  result->Show(won, 0);
}

void RunEndings::HideEndGameScreen() {
  if (result) Destroy(result->object());
}

void RunEndings::ShowReviveButton(bool on) {
  if (result) result->canRevive = on;
}
