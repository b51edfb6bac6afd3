#include "staff_staging.h"

#include <QJsonDocument>

#include "driver.h"
#include "game_instance.h"
#include "server_staging.h"

namespace {

using Words = Driver::Words;

constexpr int hour = 60 * 60;  // s

void Tell(const QByteArray& method, const QString& route, const QJsonObject& body) {
  static const StandInServer::Account& boss = Neighbour();
  StagedServer().staff.members << boss.id;
  StagedServer().Handle({method, "auth/gm/" + route, boss.token, QJsonDocument(body).toJson()});
  SignInThere();
}

void Announce(Words& words) {
  if (words.isEmpty()) return Tell("DELETE", "global-message", {});
  const QString title = words.Next(), text = words.Next();
  Tell("POST", "announce",
       {{"title", title}, {"body", text}, {"duration", words.Number()}, {"endsSeconds", hour}});
}

void BeginEvent(Words& words) {
  const QString name = words.Next();
  for (const auto& map : GameInstance::Singleton->mapInfoData)
    if (map.name() == name)
      Tell("POST", "map-event/start",
           {{"mapId", map->mapId}, {"eventId", map->eventIdName}, {"durationSeconds", hour}});
}

}  // namespace

void TeachStaffStaging(Driver& driver) {
  driver.taught["staff"] = [](Words&) {
    StagedServer().staff.members << StagedPlayer().id;
    SignInThere();
  };
  driver.taught["announce"] = Announce;
  driver.taught["event"] = BeginEvent;
}
