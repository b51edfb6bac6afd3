// Runs out after some ticks:
//   if (second.HasExpired()) { second.Start(1); --secondsLeft; }
#pragma once
#include "runner.h"

class TickTimer {
 public:
  // At least one tick. 1 s is 30 of them, whatever rounding makes of it.
  void Start(double seconds) {
    due = runner->tick + std::uint32_t(std::max(1l, std::lround(seconds / Runner::tickLength)));
  }
  void Stop() { due = 0; }

  bool HasExpired() const { return due != 0 && runner->tick >= due; }  // not if it was never started
  bool IsRunning() const { return due != 0 && runner->tick < due; }

 private:
  std::uint32_t due = 0;  // tick; 0: none
};
