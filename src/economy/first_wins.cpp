#include "first_wins.h"

#include "backend_manager.h"
#include "game_instance.h"
#include "greetings.h"
#include "language_manager.h"
#include "map_gains.h"
#include "map_progress.h"
#include "optimistic_sync.h"
#include "player_save.h"
#include "popup_text.h"
#include "reward_manager_popup.h"
#include "ways.h"

namespace {

QList<Asset<MapInfoData>> Uncollected() {
  QList<Asset<MapInfoData>> maps;
  for (const int id : RewardManagerPopup::Singleton->GetLocalUnclaimedMaps()) {
    const Asset<MapInfoData> map = GameInstance::Singleton->GetMapInfoDataById(id);
    if (map && IsFirstClearPending(*map)) maps << map;
  }
  return maps;
}

QString TextFor(const QString& reason) {
  if (reason == "invalid_credentials") return Tr("Your session expired. Log in again to claim.");
  if (reason == "1" || reason == "map_not_found") return Tr("This reward can't be claimed right now.");
  return Tr("Couldn't reach the server. Try again.");
}

}  // namespace

void FirstWins::Read() {
  const QList<Asset<MapInfoData>> maps = Uncollected();
  if (maps.isEmpty()) return;  // what was taken is seen until this closes
  QStringList names;
  for (const auto& map : maps) names << PopupText::Translate(map->mapNameTranslated, map->mapName);
  sources = Tr("First clear: {0}", {names.join(", ")});
  prizes.clear();
  for (const RewardTile& tile : GainsOf(maps)) prizes << QVariant::fromValue(tile);
}

void FirstWins::Explain(const QString& error) {
  if (error.isEmpty()) return;
  hasFailed = true;
  Say(error, "bad");
}

void FirstWins::Take() {
  Do([&] { ClaimAll().Detach(); });
}

Task<> FirstWins::ClaimAll() {
  QString error;
  if (const Turn turn(*this); turn) {
    for (const Asset<MapInfoData>& map : Uncollected()) {
      const RequestResult result = co_await BackendManager::Service->ApplyMapRewardsAsync(
          {map->mapId, PlayerSave::GetSelectedCharacter(), {}});
      if (result.Success || result.Reason == "0") {
        RewardManagerPopup::Singleton->MarkClaimed(map->mapId, {});
        continue;
      }
      WriteLog(Log::Level::Warning, LogName(),
               Fill("Map {0} claim failed (code:{1}).", {map->mapId, result.Reason}).toStdString());
      if (error.isEmpty()) error = TextFor(result.Reason);
    }
  } else {
    co_return;
  }
  Explain(error);
  if (Uncollected().isEmpty()) Back();
}

void FirstWinsGreeting::Awake() {
  OptimisticSync::OnRolledBack->Add<&FirstWinsGreeting::Hear>(*this);
  Greet();
}

void FirstWinsGreeting::Hear(QString operation, RequestResult result) {
  if (operation == "ClaimMapReward") AskAnew(result.Reason == "0" ? QString() : TextFor(result.Reason)).Detach();
}

Task<> FirstWinsGreeting::AskAnew(QString error) {
  co_await RewardManagerPopup::StartSyncFromServerAsync();
  Greet(error);
}

void FirstWinsGreeting::Greet(const QString& error) {
  (*Greetings::Singleton)->Add([error]() -> Ref<Screen> {
    if (Uncollected().isEmpty()) return {};
    (*Ways::Singleton)->Go(FirstWins::door);
    const Ref<Room> room = (*Ways::Singleton)->Front();
    room->object().Find<FirstWins>()->Explain(error);
    return room;
  });
}
