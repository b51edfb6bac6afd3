// The real program in its window, stepped by a benchmark: one frame after the other, as fast as they are drawn.
#pragma once
#include <QTemporaryDir>

#include "gameplay_manager.h"
#include "landscape.h"
#include "measure.h"
#include "program.h"
#include "run_scene.h"

inline GameplayManager& Run() { return **GameplayManager::Singleton; }

struct FrameCost {
  double wall, main, work;  // ms: on the clock, of the game's thread (no more cores help there), of all threads
};

template <class Deed> FrameCost CostOf(Deed deed) {
  const auto now = [] {
    return FrameCost{ProcessorMs(CLOCK_MONOTONIC), ProcessorMs(CLOCK_THREAD_CPUTIME_ID), ProcessorMs()};
  };
  const FrameCost before = now();
  deed();
  const FrameCost after = now();
  return {after.wall - before.wall, after.main - before.main, after.work - before.work};
}

struct FrameCosts {
  Times wall, main, work;

  void Add(const FrameCost& cost) { wall.Add(cost.wall), main.Add(cost.main), work.Add(cost.work); }
};

class Stage {
 public:
  static constexpr double step = 1. / 60;  // s

  Stage(int& argc, char** argv) : program(argc, argv) {
    program.Open(1, folder.path());
    playing.emplace(*program.game);
    QObject::connect(program.window.get(), &QQuickWindow::frameSwapped, [this] { isDrawn = true; });
  }

  void Step() { program.window->Frame(step); }  // without a picture
  void Frame() {
    isDrawn = false;
    Step();
    program.window->update();
    while (!isDrawn) program.application.processEvents(QEventLoop::WaitForMoreEvents);
  }

  // Until the hero stands on the painted ground. Nothing can hurt him.
  void Enter(const Asset<MapInfoData>& map) {
    const Ref<GameplayManager> before = *GameplayManager::Singleton;
    Play(map);
    while (before || !*GameplayManager::Singleton || !Run().character) Frame();
    while (!FindAll<Landscape>().front()->IsPainted()) Frame();
    Run().character->ApplyInvincible(1e6f);
  }

  // So many monsters in a spiral round the middle, all in sight.
  static void Gather(int count) {
    for (int i = int(Run().ActiveMonstersList.size()); i < count; ++i) {
      const float part = float(i + 1) / float(count);
      const Vector3 place = Rotation::Yaw(float(i) * 2.4f) * Vector3{0, 0, 2 + 5 * std::sqrt(part)};
      Run().SpawnMonster({{i % 4 ? "Sprout" : "Ploom"}}, 0, 0, place * Vector3{1.3f, 0, .8f});
    }
  }

 private:
  const QTemporaryDir folder;
  Program program;
  std::optional<Playing> playing;
  bool isDrawn = false;
};
