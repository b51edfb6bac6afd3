#include "scene_ambient_audio.h"

#include "audio_manager.h"
#include "game_flow.h"

Task<> SceneAmbientAudio::PlayAmbientWhenLoadingCompletes() {
  while (gameFlow->IsLoading()) co_await NextFrame();
  AudioManager::Singleton->PlayAmbientAudio(ambientClip, ambientTag);
}
