#include "sound_files.h"

#include <sndfile.h>

namespace {

Samples Decode(const std::filesystem::path& path) {
  SF_INFO info{};
  const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open(path.c_str(), SFM_READ, &info), sf_close);
  if (!file) return {};
  Samples samples{info.channels, info.samplerate, std::vector<std::int16_t>(info.frames * info.channels)};
  samples.values.resize(sf_readf_short(file.get(), samples.values.data(), info.frames) * info.channels);
  return samples;
}

}  // namespace

std::optional<Samples> SoundFiles::Take(const std::filesystem::path& file) {
  const std::lock_guard lock(mutex);
  const auto [known, isNew] = files.try_emplace(file);
  if (isNew) {
    wanted.push_back(file);
    news.notify_one();
  }
  if (!known->second) return {};
  std::optional<Samples> samples = std::move(known->second);
  files.erase(known);
  return samples;
}

void SoundFiles::Read(const std::stop_token& stop) {
  std::unique_lock lock(mutex);
  while (news.wait(lock, stop, [this] { return !wanted.empty(); })) {
    const std::filesystem::path file = std::move(wanted.front());
    wanted.pop_front();
    lock.unlock();
    Samples samples = Decode(file);
    lock.lock();
    files[file] = std::move(samples);
  }
}
