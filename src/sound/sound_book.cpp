#include "sound_book.h"

#include <algorithm>

#include "design_data.h"
#include "sound_manifest.h"

float Sound::Seconds() const { return std::ranges::max(variants, {}, &SoundFile::seconds).seconds; }

SoundBook::SoundBook(const std::filesystem::path& folder) {
  const auto manifest = DesignData::ReadRecord<SoundManifest>("manifest", QString::fromStdString(folder));
  for (const ManifestRole& role : manifest.roles) {
    const std::string name = role.name.toStdString();
    roles[name] = {name, role.atOnce, role.ducksMusic};
  }
  for (const ManifestSound& entry : manifest.sounds) {
    Sound& sound = sounds[entry.name.toStdString()];
    sound.name = entry.name.toStdString();
    sound.role = &roles.at(entry.role.toStdString());
    sound.volume = entry.volume;
    sound.loop = entry.loop;
    if (!entry.fuller.isEmpty()) sound.tenseVersion = &sounds[entry.fuller.toStdString()];
    for (const ManifestVariant& variant : entry.variants)
      sound.variants.push_back({folder / variant.file.toStdString(), variant.seconds});
  }
}

const Sound* SoundBook::Find(const std::string& name) const {
  const auto found = sounds.find(name);
  return found == sounds.end() ? nullptr : &found->second;
}
