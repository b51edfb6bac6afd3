#include "prompt_queue.h"

#include "gameplay_manager.h"
#include "run_screen.h"

void PromptQueue::Enqueue(ShowPrompt prompt) {
  queue.push_back(std::move(prompt));
  Resume();
}

void PromptQueue::CloseOpenPrompt() {
  // s for which the hero is invincible after the last prompt. It has covered the fight, so players first have to
  // see again what is attacking them.
  constexpr float protection = .7f;
  if (!isOpen) return;
  queue.pop_front();
  isOpen = false;
  const bool wasPaused = bool(pause);
  Resume();
  const Ref<CharacterEntity>& hero = object().Find<GameplayManager>()->character;
  if (wasPaused && !isOpen && hero) hero->ApplyInvincible(protection);
}

void PromptQueue::OpenDeferred() {
  while (CanOpen() && !deferred.empty()) {
    queue.push_front(std::move(deferred.front()));
    deferred.pop_front();
    Resume();
  }
}

void PromptQueue::DeferCurrentUntilPlayerOpens() {
  if (!isOpen) return;
  deferred.push_front(std::move(queue.front()));
  CloseOpenPrompt();
}

void PromptQueue::SuspendOpenPrompt() {
  isOpen = false;
  pause = {};
}

void PromptQueue::Resume() {
  while (CanOpen() && !queue.empty()) OpenNext();
  if (!isOpen) pause = {};
}

bool PromptQueue::CanOpen() const {
  const Ref<GameplayManager> run = object().Find<GameplayManager>();
  return !isOpen && run->GameRunning() && !run->IsMatchFinished();
}

// If `show` fails, the prompt is dropped: the run mustn't stay paused without one.
void PromptQueue::OpenNext() {
  isOpen = true;
  if (!object().Find<GameplayManager>()->IsRunnerActive()) pause = game().PauseGameplay();
  const ShowPrompt show = queue.front();
  bool isShown = false;
  RunAndLogErrors(*this, [&] { isShown = show(); });
  if (isShown) return runScreen->HidePauseMenu();
  isOpen = false;
  queue.pop_front();
}
