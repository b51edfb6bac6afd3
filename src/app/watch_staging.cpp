#include "watch_staging.h"

#include <malloc.h>

#include <cstdio>

#include "dialogue_manager.h"
#include "driver.h"
#include "gameplay_manager.h"
#include "ui_gameplay.h"

namespace {

using Words = Driver::Words;

constexpr double patience = 3;  // s for which a run may be between two states

// Empty if nothing is.
std::string WhatIsWrong() {
  const Game& game = Game::Current();
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  const Ref<UIGameplay>& screen = *UIGameplay::Singleton;
  if (!run || !screen) return game.paused || game.timeScale.Factor() < 1 ? "time stands outside a run" : "";
  if (!run->character) return "the run has no hero";

  const bool cards = screen->levelUps->IsChoiceOpen(), menu = screen->endings->IsPauseMenuOpen();
  const bool result = screen->endings->IsEndScreenOpen(), dialogue = DialogueManager::IsAnyOpen();
  const bool isAlone = !run->IsRunnerActive();
  if (cards + menu + result > 1) return "two overlays are open";
  if (game.timeScale.Factor() < 1 && !dialogue) return "time stays slow";
  if (game.paused && !cards && !menu && !result) return "the run stands still for nothing";
  if (!game.paused && (result || (isAlone && (cards || menu)))) return "the run goes on behind an overlay";
  if (dialogue || result) return "";
  if (!run->GameRunning()) return "the run is over and shows no result";
  if (run->character->IsDead() && !screen->endings->IsReviveOpen()) return "the hero lies there for nothing";
  return isAlone && run->CurrentPendingLevelUps() > 0 && !cards ? "a level brings no cards" : "";
}

void Watch(Words&) {
  Game& game = Game::Current();
  game.drawing.push_back([&game, wrong = std::string(), since = 0.]() mutable {
    if (const std::string now = WhatIsWrong(); std::exchange(wrong, now) != now || now.empty())
      since = game.real.now;
    if (game.real.now < since + patience) return;
    WriteLog(Log::Level::Error, "watch", wrong);
    since = game.real.now;
  });
}

void ExpectIdle(Words&) {
  for (const auto& [name, stick] : input->sticks)
    if (stick.held) throw std::runtime_error("the stick " + name.toStdString() + " is held");
  for (const auto& [number, pointer] : input->pointers)
    if (pointer.held) throw std::runtime_error("a finger or the mouse is held");
}

void PrintMemory(Words&) {
  const struct mallinfo2 heap = mallinfo2();
  std::printf("heap %zu kB, %zu components\n", (heap.uordblks + heap.hblkhd) >> 10, FindAll<Component>().size());
}

}  // namespace

void TeachWatchStaging(Driver& driver) {
  driver.taught["watch"] = Watch;
  driver.taught["idle"] = ExpectIdle;
  driver.taught["memory"] = PrintMemory;
}
