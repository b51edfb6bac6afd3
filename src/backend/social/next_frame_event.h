// Event for changes of the player's friends or guild. However much changes in a frame, it is sent once, in the
// next frame. `accountChanged` reports these changes, too.
#pragma once
#include "preferences.h"
#include "task.h"

class NextFrameEvent : public Event<> {
 public:
  void EmitInNextFrame() {
    NotifyAccountChanged();
    if (!std::exchange(isDue, true)) WaitAndEmit().Detach();
  }

 private:
  Task<> WaitAndEmit() {
    co_await NextFrame();
    isDue = false;
    Emit();
  }

  bool isDue = false;
};
