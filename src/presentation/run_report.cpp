#include "run_report.h"

#include "audio_manager.h"
#include "first_clear.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "map_progress.h"
#include "player_save.h"
#include "ui_gameplay.h"

// A match against others has its own result, and clears no map.
Task<> RunReport::EndGameAsync(bool won) {
  const Ref<GameplayManager> run = *GameplayManager::Singleton;
  if (std::exchange(isReported, true) || run->IsPvp()) co_return;
  Book(won);
  co_await run->LastLook();
  Show(won);
}

void RunReport::Book(bool won) {
  if (!won) return;
  const GameplayManager& run = **GameplayManager::Singleton;
  const auto together = SecurePrefs::DeferSave();
  AddCurrency(GameInstance::Singleton->goldCurrency, run.GetGainGold());
  PlayerSave::SetScore(PlayerSave::GetScore() + run.GetMonstersKilled());
  if (const Asset<MapInfoData> next = MapAfter(map); next && !IsUnlocked(*next))
    PlayerSave::SetUnlockedMaps(PlayerSave::GetUnlockedMaps() << next->mapId);
  isFirstClear = IsFirstClearPending(*map);
  ClaimFirstClear(*map, *GameInstance::Singleton->GetCharacterData());
}

// Also of a run that he may still go on with: from there he can leave without an end.
int RunReport::BookTime(int seconds) {
  const int longest = PlayerSave::GetLongestRun(map->mapId);
  if (seconds > longest) PlayerSave::SetLongestRun(map->mapId, seconds);
  return longest;
}

void RunReport::Show(bool won) const {
  AudioManager::Singleton->StopAllAudioPlay();
  AudioManager::Singleton->PlayAmbientAudio("home");  // heard when the jingle is over
  if (const Ref<UIGameplay>& screen = *UIGameplay::Singleton) screen->endings->DisplayEndGameScreen(won, true);
}

void RunReport::ReturnToMainMenu() {
  runner->Leave();
  game().scenes.Load(GameInstance::Singleton->mainMenuScene.toStdString())->Begin();
}
