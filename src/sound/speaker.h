// Plays aloud what is heard in a game. Without a device it is silent, and the game doesn't notice.
#pragma once
#include <future>
#include <memory>

#include "sounds.h"

class Speaker {
 public:
  Speaker();
  ~Speaker();

  bool HasDevice() const;
  int Playing() const;  // sounds

  // Once a frame, after the game's own: within it, so that `sounds` are this game's.
  void Play(const Sounds& heard);

 private:
  struct Device;
  using Opening = std::shared_future<std::shared_ptr<Device>>;  // it takes a while: the program needn't wait

  static Opening OpenDevice();

  Opening device;
  bool hadDevice = false;
  double nextTry = 0;  // s of real time
};
