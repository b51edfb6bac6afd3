#include "sound_file_loader.h"

#include <sndfile.h>

namespace {

AudioSamples Decode(const std::filesystem::path& path) {
  SF_INFO info{};
  const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open(path.c_str(), SFM_READ, &info), sf_close);
  if (!file) return {};
  AudioSamples samples{info.channels, info.samplerate, std::vector<std::int16_t>(info.frames * info.channels)};
  samples.values.resize(sf_readf_short(file.get(), samples.values.data(), info.frames) * info.channels);
  return samples;
}

}  // namespace

std::optional<AudioSamples> SoundFileLoader::TakeOrRequestSamples(const std::filesystem::path& file) {
  const std::lock_guard lock(mutex);
  const auto [entry, isNew] = files.try_emplace(file);
  if (isNew) {
    requested.push_back(file);
    fileRequested.notify_one();
  }
  if (!entry->second) return {};
  std::optional<AudioSamples> samples = std::move(entry->second);
  files.erase(entry);
  return samples;
}

void SoundFileLoader::ReadRequestedFiles(const std::stop_token& stop) {
  std::unique_lock lock(mutex);
  while (fileRequested.wait(lock, stop, [this] { return !requested.empty(); })) {
    const std::filesystem::path file = std::move(requested.front());
    requested.pop_front();
    lock.unlock();
    AudioSamples samples = Decode(file);
    lock.lock();
    files[file] = std::move(samples);
  }
}
