// Runs the real program in its window for a benchmark, one frame after the other, as fast as they can be drawn.
#pragma once
#include <QTemporaryDir>
#include <limits>

#include "camera_outputs.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "measure.h"
#include "program.h"
#include "run_scene.h"

struct FrameCost {
  // In ms: elapsed time; processor time of the game's thread, which more cores can't shorten; that of all threads.
  double elapsed, gameThread, allThreads;

  static FrameCost Now() {
    return {ProcessorMs(CLOCK_MONOTONIC), ProcessorMs(CLOCK_THREAD_CPUTIME_ID), ProcessorMs()};
  }
  FrameCost operator-(const FrameCost& other) const {
    return {elapsed - other.elapsed, gameThread - other.gameThread, allThreads - other.allThreads};
  }
};

template <class Function> FrameCost CostOf(Function function) {
  const FrameCost before = FrameCost::Now();
  function();
  return FrameCost::Now() - before;
}

struct FrameCosts {
  Measurements elapsed, gameThread, allThreads;

  void Add(const FrameCost& cost) {
    elapsed.Add(cost.elapsed), gameThread.Add(cost.gameThread), allThreads.Add(cost.allThreads);
  }
};

class BenchmarkGame {
 public:
  static constexpr double step = 1. / 60;  // s

  // Begins in a run on the first map, unless `begin` does something else.
  BenchmarkGame(int& argc, char** argv, std::uint32_t seed = 1, const std::function<void()>& begin = EnterFirstMap)
      : program(argc, argv) {
    program.StartGame(seed, folder.path(), Program::usualSize, begin);
    scope.emplace(*program.game);
    cameraOutputs->waitForGround = true;
    QObject::connect(program.window.get(), &QQuickWindow::frameSwapped, [this] { isDrawn = true; });
  }

  void StepWithoutDrawing() { program.window->Frame(step); }  // a frame of the game that isn't drawn
  void Frame() {
    isDrawn = false;
    StepWithoutDrawing();
    program.window->update();
    while (!isDrawn) program.application.processEvents(QEventLoop::WaitForMoreEvents);
  }

  // Plays frames until `continues` returns false. It gets the cost of each frame.
  using FrameCallback = std::function<bool(const FrameCost&)>;
  void PlayFast(const FrameCallback& continues) {
    while (continues(CostOf([this] { Frame(); }))) continue;
  }
  // Like `PlayFast`, but in the program's own event loop. A frame begins when it is due, but not before the last
  // one has been shown. So its time includes whatever delays it in between.
  void PlayLive(const FrameCallback& continues) {
    FrameCost began = FrameCost::Now();
    double due = std::numeric_limits<double>::infinity();
    bool hasStepped = false;
    const QObject listener;
    QObject::connect(program.window.get(), &QQuickWindow::frameSwapped, &listener, [&] {
      if (std::exchange(hasStepped, false) && !continues(FrameCost::Now() - began)) program.application.exit();
      began = FrameCost::Now();
    });
    program.Run([&] {
      const double now = ProcessorMs(CLOCK_MONOTONIC);
      if (!std::exchange(hasStepped, true)) began.elapsed = std::max(began.elapsed, std::min(now, due));
      due = now + step * 1e3;
    });
  }

  // Starts a run, and returns when its hero stands on the finished ground. The hero is invincible.
  void StartRun(const Asset<MapInfoData>& map) {
    const Ref<GameplayManager> before = *GameplayManager::Singleton;
    StartRunOnMap(map);
    while (before || !*GameplayManager::Singleton || !ActiveRun().character) Frame();
    Frame();
    ActiveRun().character->ApplyInvincible(1e6f);
  }

  // Adds monsters until there are `count`, in a spiral around the center and all visible.
  static void FillWithMonsters(int count) {
    for (int i = int(ActiveRun().ActiveMonstersList.size()); i < count; ++i) {
      const float fraction = float(i + 1) / float(count);
      const Vector3 position = Rotation::Yaw(float(i) * 2.4f) * Vector3{0, 0, 2 + 5 * std::sqrt(fraction)};
      ActiveRun().SpawnMonster({{i % 4 ? "Sprout" : "Ploom"}}, 0, 0, position * Vector3{1.3f, 0, .8f});
    }
  }

 private:
  static void EnterFirstMap() { StartRunOnMap(GameInstance::Singleton->mapInfoData[0]); }

  const QTemporaryDir folder;
  Program program;
  std::optional<CurrentGameScope> scope;
  bool isDrawn = false;
};
