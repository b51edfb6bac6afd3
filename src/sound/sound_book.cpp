#include "sound_book.h"

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>

float Sound::Seconds() const { return std::ranges::max(variants, {}, &SoundFile::seconds).seconds; }

SoundBook::SoundBook(const std::filesystem::path& folder) {
  std::ifstream file(folder / "manifest.json");
  const auto manifest = nlohmann::json::parse(file);
  for (const auto& role : manifest.at("roles"))
    roles[role.at("name")] = {role.at("name"), role.at("atOnce"), role.at("ducksMusic")};
  for (const auto& entry : manifest.at("sounds")) {
    Sound& sound = sounds[entry.at("name")];
    sound.name = entry.at("name");
    sound.role = &roles.at(entry.at("role"));
    sound.volume = entry.at("volume");
    sound.loop = entry.at("loop");
    if (entry.contains("fuller")) sound.fuller = &sounds[entry.at("fuller")];
    for (const auto& variant : entry.at("variants"))
      sound.variants.push_back({folder / variant.at("file").get<std::string>(), variant.at("seconds")});
  }
}

const Sound* SoundBook::Find(const std::string& name) const {
  const auto found = sounds.find(name);
  return found == sounds.end() ? nullptr : &found->second;
}
