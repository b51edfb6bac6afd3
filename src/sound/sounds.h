// What is heard in a game. Nothing here makes a noise: a Speaker plays what it says, and tests read it.
//   sounds->Play("egg-shot", {.place = muzzle});
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "per_game.h"
#include "random.h"
#include "sound_book.h"
#include "vector.h"

struct SoundWish {
  std::optional<Vector3> place = {};  // in the world; without one it belongs to the screen
  float volume = 1, pitch = 1;
  std::optional<bool> loop = {};  // else as the sound was made
};

// One sound that plays. What is written into `wish` is heard from the next frame on.
class Voice {
 public:
  SoundWish wish;

  void Stop() { isStopping = true; }  // fades out quickly, music in a second
  bool IsPlaying() const { return !isStopping && !isOver; }

  // For the speaker.
  const Sound& Played() const { return *sound; }
  int Variant() const { return variant; }
  bool Loops() const { return wish.loop.value_or(sound->loop); }
  float Loudness() const { return loudness; }  // all things considered
  float Side() const { return side; }          // from -1, left, to 1, right
  float Age() const { return age; }            // s
  // A richer layer of the same piece. It runs beside this voice, and both begin at once.
  const std::shared_ptr<Voice>& Fuller() const { return fuller; }
  bool IsFuller() const { return isFuller; }

 private:
  friend class Sounds;

  const Sound* sound = nullptr;
  int variant = 0;
  float age = 0;
  float fade = 1, loudness = 0, side = 0;
  bool isStopping = false, isOver = false, isFuller = false;
  std::shared_ptr<Voice> fuller;
};

class Sounds {
 public:
  Sounds();

  std::shared_ptr<const SoundBook> book;  // without one nothing is heard

  Vector3 ear;        // what the camera looks at
  float tension = 0;  // 0 … 1: how much of a piece's richer layer is heard

  // Nothing for a sound that would only make another one louder, or that doesn't exist.
  std::shared_ptr<Voice> Play(const std::string& name, const SoundWish& wish = {});
  void StopAll();

  float Seconds(const std::string& name) const;  // how long its longest variant lasts

  const std::vector<std::shared_ptr<Voice>>& Voices() const { return voices; }

 private:
  std::shared_ptr<Voice> Begin(const Sound& sound, const SoundWish& wish);
  bool HasJustBegun(const Sound& sound) const;
  void MakeRoom(const Role& role);
  int OtherVariant(const Sound& sound);
  void Mix();
  float StepBack() const;
  static void Fade(Voice& voice, float seconds);
  void Weigh(Voice& voice, float layer) const;

  std::vector<std::shared_ptr<Voice>> voices;  // the oldest first
  std::map<const Sound*, int> lastVariants;
  float musicLevel = 1;
  Random random{1};  // its own: a new sound changes no run
};

inline const PerGame<Sounds> sounds;
