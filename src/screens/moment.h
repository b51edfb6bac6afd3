// A moment of real time, which is long ago until it is first marked.
#pragma once
#include "game.h"

class Moment {
 public:
  void Mark() { at = Game::Current().real.now; }
  double Age() const { return Game::Current().real.now - at; }  // s

 private:
  double at = -1e9;
};
