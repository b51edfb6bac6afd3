#pragma once
#include "game.h"
#include "local_network.h"
#include "runner.h"

// The player whose game is running falls silent, and finds no other line for so long: s.
inline void CutOff(LocalNetwork& network, Relay::Line line, double seconds) {
  network.Cut(line);
  const double backAt = Game::Current().real.now + seconds;
  runner->connect = [&network, backAt, connect = runner->connect] {
    auto next = connect();
    if (Game::Current().real.now < backAt) network.Cut(network.Lines() - 1);
    return next;
  };
}
