// An event for what is kept of the account in memory. However much of it changes in a frame, it's told once, in
// the next one, after `accountChanged`.
#pragma once
#include "preferences.h"
#include "task.h"

class MemoryChange : public Event<> {
 public:
  void TellSoon() {
    TellAccountChanged();
    if (!std::exchange(isDue, true)) TellInNextFrame().Detach();
  }

 private:
  Task<> TellInNextFrame() {
    co_await NextFrame();
    isDue = false;
    Tell();
  }

  bool isDue = false;
};
