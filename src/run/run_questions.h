// What the player is asked in a run, such as which card he takes for a level: one question after another. For one
// who plays alone the run stands still until the last is answered; with others it never does.
//   questions->Ask([=] { return panel->Show(Offers()); });  …  questions->Answered();
#pragma once
#include <deque>
#include <functional>

#include "game.h"

class RunQuestions : public Component {
 public:
  // Puts it on the screen. False: there is nothing to choose, so it is dropped.
  using Show = std::function<bool()>;

  void Ask(Show question);  // as soon as its turn comes
  void Answered();          // the open one

  // Some wait until the player wants them.
  void Keep(Show question) { kept.push_back(std::move(question)); }
  void OpenKept();
  void PutBack();  // the open one

  // The end of a fight closes what is open. After a revival it is asked anew.
  void Interrupt();
  void GoOn();

  bool IsOpen() const { return isOpen; }
  int DueCount() const { return int(due.size()); }  // the open one is the first
  int KeptCount() const { return int(kept.size()); }

 private:
  bool MayOpen() const;
  void OpenNext();

  std::deque<Show> due, kept;
  bool isOpen = false;
  Game::Pause pause;
};
