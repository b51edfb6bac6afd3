#include "stand_in_admins.h"

#include <QJsonArray>
#include <QUrlQuery>

#include "dates.h"
#include "offline_mail_handler.h"
#include "player_save.h"
#include "server_records.h"
#include "stand_in_server.h"

namespace {

HttpResponse Success(const QJsonValue& data = true) { return StandInServer::Json({{"ok", true}, {"data", data}}); }

}  // namespace

bool StandInAdmins::HandlesPath(const QString& path) {
  return path.startsWith("auth/gm/") || path.startsWith("auth/global/") || path == "auth/role/me";
}

HttpResponse StandInAdmins::Handle(int me, const HttpRequest& request) {
  const QString route = request.path.section('/', 1);
  if (route == "role/me") return Success(QJsonObject{{"id", me}, {"accountType", int(userIds.contains(me))}});
  if (route == "global/global-message/current") return Success(Announcement());
  if (route == "global/active-map-events") {
    QJsonArray active;
    for (const QJsonValue& event : events) active << event;
    return Success(active);
  }
  if (!userIds.contains(me)) return StandInServer::Json({{"error", "forbidden"}}, 403);
  if (route.startsWith("gm/player/profile"))
    return Profile(QUrlQuery(route.section('?', 1)).queryItemValue("nickname", QUrl::FullyDecoded));
  return HandleAdminRequest(route.section('/', 1), QJsonDocument::fromJson(request.body).object());
}

HttpResponse StandInAdmins::HandleAdminRequest(const QString& route, const QJsonObject& body) {
  const auto refused = [] { return StandInServer::Json({{"ok", false}, {"error", "invalid_target"}}); };
  if (route == "announce") {
    announcement = {{"title", body["title"]}, {"text", body["body"]}, {"durationSeconds", body["duration"]}};
    announcementEnds = server.now().addSecs(body["endsSeconds"].toInt());
    server.channels.SendToAll("global_announce", announcement);
  } else if (route == "global-message") {
    announcement = {};
    server.channels.SendToAll("global_message_clear", {});
  } else if (route == "map-event/start") {
    QJsonObject event = body;
    event["remainingSeconds"] = body["durationSeconds"];
    events[body["eventId"].toString()] = event;
    server.channels.SendToAll("map_event_start", body);
  } else if (route == "map-event/stop-all") {
    events = {};
    server.channels.SendToAll("map_event_stop_all", {});
  } else if (route == "mail/send") {
    SendGiftMail(body);
  } else if (route == "ban" || route == "unban") {
    StandInServer::Account* const target = server.Find(body["targetUserId"].toInt());
    if (!target) return refused();
    target->isBanned = route == "ban";
    target->banReason = body["reason"].toString();
    if (target->isBanned) target->token.clear();
  } else {
    return refused();
  }
  return Success();
}

QJsonValue StandInAdmins::Announcement() const {
  const double secondsLeft = double(server.now().msecsTo(announcementEnds)) / 1000;
  if (announcement.isEmpty() || secondsLeft <= 0) return {};
  QJsonObject now = announcement;
  now["remainingSeconds"] = std::ceil(secondsLeft);
  return now;
}

HttpResponse StandInAdmins::Profile(const QString& nickname) {
  for (int id = 1; const StandInServer::Account* const account = server.Find(id); ++id) {
    if (server.NameOf(id) != nickname) continue;
    const bool isBanned = account->isBanned;
    return (*account)([&] {
      return Success(QJsonObject{
          {"userId", id},
          {"displayName", nickname},
          {"iconId", PlayerSave::GetPlayerIcon()},
          {"frameId", PlayerSave::GetPlayerFrame()},
          {"favouriteCharacterId", PlayerSave::GetFavouriteCharacter()},
          {"isOnline", server.channels.IsOnline(id)},
          {"account", QJsonObject{{"banned", isBanned}, {"status", isBanned ? "BANNED" : "REGULAR"}}}});
    });
  }
  return StandInServer::Json({{"ok", false}, {"error", "not_found"}});
}

void StandInAdmins::SendGiftMail(const QJsonObject& gift) {
  const int target = gift["targetUserId"].toInt();
  const QDateTime end = UtcFromText(gift["expiresAt"].toString());
  for (int id = 1; StandInServer::Account* const account = server.Find(id); ++id) {
    if (target != 0 && target != id) continue;
    const int unread = (*account)([&] {
      OfflineMailHandler::Deliver(gift["title"].toString(), gift["body"].toString(),
                                  int(wallClock->now().secsTo(end)),
                                  ParseRecords<MailAttachmentDto>(gift["attachments"]), "GM", "GM");
      return OfflineMailHandler::UnreadCount();
    });
    server.channels.SendTo(id, "presence_room",
                           {{"type", "mail_badge"}, {"data", QJsonObject{{"unread", unread}}}});
  }
}
