#include "admin_commands.h"

#include <QJsonDocument>

#include "game_instance.h"
#include "script_driver.h"
#include "server_commands.h"

namespace {

using Words = ScriptDriver::Words;

void BeginEvent(Words& words) {
  static const StandInServer::Account& boss = CreateAnotherPlayer();
  SimulatedServer().admins.userIds << boss.id;
  const QString name = words.Next();
  for (const auto& map : GameInstance::Singleton->mapInfoData) {
    if (map.name() != name) continue;
    const QJsonObject event{{"mapId", map->mapId}, {"eventId", map->eventIdName}, {"durationSeconds", 60 * 60}};
    SimulatedServer().Handle({"POST", "auth/gm/map-event/start", boss.token, QJsonDocument(event).toJson()});
  }
  SignInAtSimulatedServer();
}

}  // namespace

void RegisterAdminCommands(ScriptDriver& driver) {
  driver.commands["admin"] = [](Words&) {
    SimulatedServer().admins.userIds << LocalPlayerAccount().id;
    SignInAtSimulatedServer();
  };
  driver.commands["event"] = BeginEvent;
}
