#include "audio_source.h"

#include "game_object.h"

void AudioSource::Play() {
  Stop();
  voice = sounds->Play(clip, Wish());
}

void AudioSource::Stop() {
  if (voice) voice->Stop();
  voice.reset();
}

void AudioSource::LateUpdate() {
  if (voice) voice->wish = Wish();
}

SoundWish AudioSource::Wish() const {
  SoundWish wish{.volume = volume, .pitch = pitch, .loop = loop};
  if (isInWorld) wish.place = object().Position();
  return wish;
}
