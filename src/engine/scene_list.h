// The scenes of the game, and the way from one to the next.
#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "task.h"

// From the order to load a scene until it is there. The old one goes on until Begin().
//   const auto change = game().scenes.Load("Home");
//   while (change->Progress() < 1) co_await NextFrame();
//   change->Begin();
//   co_await change->done;
class SceneChange {
 public:
  float Progress() const { return progress; }  // of what is prepared: 0 to 1
  void Begin() { mayBegin = true; }            // with the end of a frame, as soon as all is prepared

  Task<> done{Completion<>()};   // the new scene is built
  std::function<void()> before;  // runs when the old scene is gone and the new one isn't built yet

 private:
  friend class SceneList;

  std::atomic<float> progress = 0;
  bool mayBegin = false;
};

class SceneList {
 public:
  using Build = std::function<void()>;
  // Reads and prepares what takes long, on a thread of its own: it mustn't touch the game. It tells how far it is,
  // and gives back what builds the scene from it.
  using Prepare = std::function<Build(std::atomic<float>& progress)>;

  // Scenes have numbers in the order in which they were added.
  void Add(const std::string& name, const Prepare& prepare);
  void Add(const std::string& name, const Build& build);
  int Find(const std::string& name) const;  // its number; throws if there is none
  int Count() const { return int(scenes.size()); }

  std::shared_ptr<SceneChange> Load(int number);
  std::shared_ptr<SceneChange> Load(const std::string& name) { return Load(Find(name)); }

  std::vector<std::function<void()>> changed;  // called when the old scene is gone, before the new one is built
  int Active() const { return active; }        // -1 before the first one
  std::string ActiveName() const { return active < 0 ? "" : scenes[active].name; }

 private:
  struct Scene {
    std::string name;
    Prepare prepare;
    Build build;
  };

  Task<> Run(std::shared_ptr<SceneChange> change, int number);

  std::vector<Scene> scenes;
  int active = -1;
};
