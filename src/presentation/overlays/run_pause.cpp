#include "run_pause.h"

#include "audio_manager.h"
#include "gameplay_manager.h"
#include "run_scene.h"

void RunPause::OnEnable() {
  GameplayManager& run = **GameplayManager::Singleton;
  together = run.IsRunnerActive();
  canPlayAgain = CanPlayAgain();
  if (!together) run.PauseGame();
  AudioManager::Singleton->PlayAudio("popup", "master");
}

void RunPause::OnDestroy() {
  if (const auto& run = *GameplayManager::Singleton; run && goesOn && !together) run->ResumeGame();
}

void RunPause::Again() {
  Do([] { PlayAgain(); });
}

void RunPause::GiveUp() {
  Do([&] {
    goesOn = false;
    Destroy(object());
    (*GameplayManager::Singleton)->Surrender();
  });
}
