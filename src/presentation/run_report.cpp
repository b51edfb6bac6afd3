#include "run_report.h"

#include "game_instance.h"
#include "gameplay_manager.h"
#include "player_save.h"

Task<> RunReport::EndGameAsync(bool won) {
  if (!std::exchange(isReported, true)) {
    const GameplayManager& run = **GameplayManager::Singleton;
    const QString& gold = GameInstance::Singleton->goldCurrency;
    const auto together = SecurePrefs::DeferSave();
    PlayerSave::SetCurrency(gold, PlayerSave::GetCurrency(gold) + run.GetGainGold());
    PlayerSave::SetScore(PlayerSave::GetScore() + run.GetMonstersKilled());
    if (won) OpenNextMap();
  }
  runScreen->DisplayEndGameScreen(won);
  co_return;
}

void RunReport::ReturnToMainMenu() {
  runner->Leave();
  game().scenes.Load(GameInstance::Singleton->mainMenuScene.toStdString())->Begin();
}

void RunReport::OpenNextMap() const {
  const auto& maps = GameInstance::Singleton->mapInfoData;
  const qsizetype next = maps.indexOf(map) + 1;
  if (next == 0 || next >= maps.size() || IsUnlocked(*maps[next])) return;
  PlayerSave::SetUnlockedMaps(PlayerSave::GetUnlockedMaps() << maps[next]->mapId);
}

bool IsUnlocked(const MapInfoData& map) {
  return map.isUnlocked || PlayerSave::GetUnlockedMaps().contains(map.mapId);
}
