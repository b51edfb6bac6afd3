// What opens by itself takes no press at first: hands that were busy mustn't choose what they haven't seen.
#pragma once
#include <algorithm>

class PressGuard {
 public:
  void Begin(double now) {
    openedAt = calmSince = now;
    isOver = false;
  }
  // Asked once a frame, with whether anything was pressed in it.
  bool IsOver(double now, bool isPressed) {
    constexpr double glanceTime = .35;    // s without a press
    constexpr double longestGuard = 1.2;  // s: who drums on for longer means it
    if (isPressed && !isOver) calmSince = now;
    isOver = isOver || now >= std::min(calmSince + glanceTime, openedAt + longestGuard);
    return isOver;
  }

 private:
  double openedAt = 0, calmSince = 0;  // s of real time
  bool isOver = false;
};
