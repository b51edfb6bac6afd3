// The short way into a run that several play: whoever comes first opens the map, and the others are led there,
// also while it is under way.
#pragma once
#include "run_scene.h"
#include "runner.h"

inline Task<std::string> PlayTogether(Asset<MapInfoData> map) {
  const std::string whyNot = co_await runner->Join({.name = "run", .capacity = 4});
  if (runner->IsRunning() && runner->players.size() == 1) Play(map);
  co_return whyNot;
}
