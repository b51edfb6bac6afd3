// All sounds there are. The manifest beside their files tells what they are for.
#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

// What a sound is for: that says how loud it is, and who gives way to whom.
struct Role {
  std::string name;
  int atOnce = 1;        // so many may sound together; the oldest gives way
  float ducksMusic = 0;  // dB by which the music steps back while it sounds
};

struct SoundFile {
  std::filesystem::path path;
  float seconds = 0;
};

struct Sound {
  std::string name;
  const Role* role = nullptr;
  float volume = 1;  // brings it to the level of its role
  bool loop = false;
  std::vector<SoundFile> variants;
  const Sound* fuller = nullptr;  // a richer layer of the same piece, equally long

  bool IsMusic() const { return role->name == "music"; }
  float Seconds() const;  // of the longest
};

class SoundBook {
 public:
  explicit SoundBook(const std::filesystem::path& folder);

  const Sound* Find(const std::string& name) const;
  const std::map<std::string, Sound>& All() const { return sounds; }

 private:
  std::map<std::string, Role> roles;
  std::map<std::string, Sound> sounds;
};
