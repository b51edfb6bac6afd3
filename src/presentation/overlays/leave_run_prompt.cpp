#include "leave_run_prompt.h"

#include "game_flow.h"
#include "gameplay_manager.h"
#include "run_kind.h"
#include "run_overlays.h"

namespace {

// False once the player sees their final result, even if the match goes on for the others.
bool IsInRun() {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  const auto seesResult = [] {
    return std::ranges::any_of(FindAll<RunOverlays>(), &RunOverlays::IsFinalResultOpen);
  };
  return run && run->character && !run->IsMatchFinished() && !gameFlow->IsLoading() && !seesResult();
}

}  // namespace

bool LeaveRunPrompt::MayCloseWindowElseAsk() {
  // Otherwise a double click would leave the run before the question can be read.
  constexpr double minReadingTime = .5;  // s
  if (!IsInRun()) return true;
  const auto open = FindAll<LeaveRunPrompt>();
  if (open.empty()) OpenScreen<LeaveRunPrompt>();
  return !open.empty() && open.front()->opened.Elapsed() >= minReadingTime;
}

bool LeaveRunPrompt::IsOpen() { return !FindAll<LeaveRunPrompt>().empty(); }

bool LeaveRunPrompt::CloseIfOpen() {
  const auto open = FindAll<LeaveRunPrompt>();
  for (const Ref<LeaveRunPrompt>& prompt : open) prompt->Close();
  return !open.empty();
}

void LeaveRunPrompt::OnEnable() {
  opened.Restart();
  isMatch = runKind->HasOwnResultScreen();
  if (!ActiveRun().IsRunnerActive()) pause = game().PauseGameplay();
}

void LeaveRunPrompt::Update() {
  if (!IsInRun()) Close();
}
