// Reads sound files on a thread of its own, so that no frame waits for a disk.
#pragma once
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

struct Samples {
  int channels = 0, rate = 0;        // Hz
  std::vector<std::int16_t> values;  // none: the file can't be read
};

class SoundFiles {
 public:
  SoundFiles() : reader([this](const std::stop_token& stop) { Read(stop); }) {}

  // Nothing yet, the first time: it is being read. The samples are handed out once.
  std::optional<Samples> Take(const std::filesystem::path& file);

 private:
  void Read(const std::stop_token& stop);

  std::mutex mutex;
  std::condition_variable_any news;
  std::deque<std::filesystem::path> wanted;
  std::map<std::filesystem::path, std::optional<Samples>> files;
  std::jthread reader;  // the last member: it uses the others
};
