#include "run_report.h"

#include "audio_manager.h"
#include "end_game_view.h"
#include "first_clear.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "map_progress.h"
#include "player_save.h"
#include "ui_gameplay.h"

// The result lists what the first victory brings while that is still to be had; then it is handed over.
Task<> RunReport::EndGameAsync(bool won) {
  if (std::exchange(isReported, true)) co_return;
  if ((*GameplayManager::Singleton)->IsPvp()) co_return;  // a match has its own result, and clears no map
  AudioManager::Singleton->StopAllAudioPlay();
  AudioManager::Singleton->PlayAmbientAudio("home");  // heard when the jingle is over
  const auto together = SecurePrefs::DeferSave();
  if (won) BookVictory();
  if (const Ref<UIGameplay>& screen = *UIGameplay::Singleton) screen->endings->DisplayEndGameScreen(won, true);
  if (won) ClaimFirstClear(*map, *GameInstance::Singleton->GetCharacterData());
  for (const Ref<EndGameView>& result : FindAll<EndGameView>()) result->Write();
}

void RunReport::BookVictory() const {
  const GameplayManager& run = **GameplayManager::Singleton;
  AddCurrency(GameInstance::Singleton->goldCurrency, run.GetGainGold());
  PlayerSave::SetScore(PlayerSave::GetScore() + run.GetMonstersKilled());
  if (const Asset<MapInfoData> next = MapAfter(map); next && !IsUnlocked(*next))
    PlayerSave::SetUnlockedMaps(PlayerSave::GetUnlockedMaps() << next->mapId);
}

void RunReport::ReturnToMainMenu() {
  runner->Leave();
  game().scenes.Load(GameInstance::Singleton->mainMenuScene.toStdString())->Begin();
}
