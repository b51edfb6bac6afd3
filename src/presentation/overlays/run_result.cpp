#include "run_result.h"

#include "audio_manager.h"
#include "gameplay_manager.h"
#include "portraits.h"
#include "run_scene.h"
#include "run_services.h"

void RunResult::Show(bool hasWon, int combo) {
  const GameplayManager& run = **GameplayManager::Singleton;
  won = hasWon;
  canPlayAgain = CanPlayAgain();
  portrait = FigureOf(*run.character->characterModel);
  seconds = run.GetSurvivalTime() - run.GetTimeRemaining();
  kills = run.GetMonstersKilled();
  gold = run.GetGainGold();
  bestCombo = combo;
  if (run.IsMatchFinished()) AudioManager::Singleton->StopAllAudioPlay();
  AudioManager::Singleton->PlayAudio(won ? "victory" : "defeat", "master");
}

void RunResult::Revive() {
  Do([&] {
    GameplayManager& run = **GameplayManager::Singleton;
    if (!canRevive || run.reviveLimit < 1) return;
    --run.reviveLimit;
    run.character->CharacterRevive();
  });
}

void RunResult::GiveUp() {
  Do([&] {
    GameplayManager& run = **GameplayManager::Singleton;
    if (!canRevive) return;
    run.AbandonAfterDefeat();
    run.SaveLocalDefeatAsync(0).Detach();
  });
}

void RunResult::Again() {
  Do([] { PlayAgain(); });
}

void RunResult::Leave() {
  Do([] { runOwner->ReturnToMainMenu(); });
}
