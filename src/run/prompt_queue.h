// Questions to the player during a run, called prompts, such as which card to take for a level. They open one
// after another. In single player, the run is paused until the last one is answered; in multiplayer it goes on.
//   run->prompts->Enqueue([=] { return panel->Show(offers); });  …  run->prompts->CloseOpenPrompt();
#pragma once
#include <deque>
#include <functional>

#include "game.h"

class PromptQueue : public Component {
 public:
  // Shows the prompt. False: there is nothing to choose, so it is dropped.
  using ShowPrompt = std::function<bool()>;

  void Enqueue(ShowPrompt prompt);  // shows it as soon as its turn comes
  void CloseOpenPrompt();

  // Prompts that wait until the player opens them.
  void DeferUntilPlayerOpens(ShowPrompt prompt) { deferred.push_back(std::move(prompt)); }
  void OpenDeferred();
  void DeferCurrentUntilPlayerOpens();  // the prompt waits until the player opens it again

  // Call SuspendOpenPrompt() when the end of a fight has closed the open prompt. Resume() shows it again after a
  // revival.
  void SuspendOpenPrompt();
  void Resume();

  bool HasOpenPrompt() const { return isOpen; }
  int OpenAndQueuedCount() const { return int(queue.size()); }  // the open one is the first
  int DeferredCount() const { return int(deferred.size()); }

 private:
  bool CanOpen() const;
  void OpenNext();

  std::deque<ShowPrompt> queue, deferred;
  bool isOpen = false;
  Game::Pause pause;
};
