// Measures the real time since the last Restart(). Before the first one, Elapsed() is very large.
#pragma once
#include "game.h"

class Stopwatch {
 public:
  void Restart() { startedAt = Game::Current().real.now; }
  double Elapsed() const { return Game::Current().real.now - startedAt; }  // s

 private:
  double startedAt = -1e9;
};
