#include "scene_ambient_audio.h"

#include "audio_manager.h"
#include "run_owner.h"

Task<> SceneAmbientAudio::PlayAmbientWhenLoadingCompletes() {
  while (runOwner->IsLoading()) co_await NextFrame();
  AudioManager::Singleton->PlayAmbientAudio(ambientClip, ambientTag);
}
