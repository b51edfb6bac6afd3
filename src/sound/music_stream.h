// A long piece that repeats. It is read bit by bit while it plays: whole, a minute of one layer takes 11 MB.
#pragma once
#include <sndfile.h>

#include <array>
#include <filesystem>
#include <memory>
#include <vector>

class MusicStream {
 public:
  MusicStream() = default;
  MusicStream(const MusicStream&) = delete;
  ~MusicStream();  // after its sources have let go of their buffers

  bool AddLayer(const std::filesystem::path& file, unsigned source);  // false: it can't be read

  // Asked once a frame: whether it waits to begin, to go on after the program stood still for too long, or for
  // more.
  bool IsHungry() const;
  void Feed();  // the layers keep in step

 private:
  static constexpr int bites = 80;  // of 20 ms, that wait to be played

  struct Layer {
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file;
    SF_INFO info;
    std::array<unsigned, bites> buffers = {};

    void Fill(unsigned buffer) const;
  };

  int Played() const;  // bites of all layers
  bool Stands() const;

  std::vector<Layer> layers;
  std::vector<unsigned> sources;  // of the layers
};
