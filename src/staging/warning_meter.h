// Measures whether warnings are heard: the power of each, while it begins, against that of all else that sounds
// then, the music too. Both are taken from the samples of the files, as loud as the game plays them.
#pragma once
#include "component.h"
#include "sound_files.h"
#include "sounds.h"

class WarningMeter : public Component {
 public:
  void Update() override;
  void Print() const;

 private:
  struct Power {
    double whole = 0, high = 0;  // high: what the small speaker of a phone gives of it
  };
  struct Heard {
    Power own, others;
  };

  const std::vector<Power>& PowersOf(const std::filesystem::path& file);
  Power PowerOf(const Voice& voice);

  SoundFiles files;
  std::map<std::filesystem::path, std::vector<Power>> powers;  // slice by slice
  std::map<std::shared_ptr<Voice>, Heard> warnings;
};
