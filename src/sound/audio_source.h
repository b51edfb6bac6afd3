// A thing in the world, or a part of the screen, that plays sounds.
#pragma once
#include "component.h"
#include "sounds.h"

class AudioSource : public Component {
 public:
  std::string clip;  // the name of a sound
  float volume = 1, pitch = 1;
  bool loop = false;
  bool isInWorld = true;  // heard from where the object is

  void Play();  // the clip, from its beginning
  void Stop();
  bool IsPlaying() const { return voice && voice->IsPlaying(); }

  void LateUpdate() override;
  void OnDisable() override { Stop(); }

 private:
  SoundWish Wish() const;

  std::shared_ptr<Voice> voice;
};
