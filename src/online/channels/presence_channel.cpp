#include "presence_channel.h"

#include "dates.h"
#include "player_save.h"
#include "server_reply.h"
#include "text_pattern.h"
#include "untrusted_text.h"

namespace {

int Number(const QJsonValue& value) { return ServerReply::ToInt(value).value_or(0); }

// An invitation can come from anybody and opens by itself, so texts are cut.
QString TextIn(const QJsonObject& data, const char* field) {
  constexpr int maxLength = 80;
  return SanitizedLine(data[QLatin1String(field)].toString(), maxLength);
}

CoopInviteData InviteFrom(const QJsonObject& data) {
  const auto text = [&](const char* field) { return TextIn(data, field); };
  return {.fromUserId = Number(data["fromUserId"]),
          .fromUsername = text("fromUsername"),
          .roomId = text("roomId"),
          .mapName = text("mapName"),
          .capacity = Number(data["capacity"]),
          .roomType = text("roomType"),
          .modeKey = text("modeKey")};
}

CoopInviteAnswerData AnswerFrom(const QJsonObject& data) {
  return {.fromUserId = Number(data["fromUserId"]),
          .fromUsername = TextIn(data, "fromUsername"),
          .roomId = TextIn(data, "roomId"),
          .expired = data["answer"].toString().compare("expired", Qt::CaseInsensitive) == 0};
}

MapEventStartedData MapEventFrom(const QJsonObject& data) {
  return {.eventId = TextIn(data, "eventId"),
          .mapId = Number(data["mapId"]),
          .name = TextIn(data, "name"),
          .description = TextIn(data, "description"),
          .durationSeconds = std::max(1, Number(data["durationSeconds"]))};
}

void LogPresence(const QString& pattern, const std::vector<TextArgument>& values) {
  WriteLog(Log::Level::Info, "Presence", FillPattern("[Presence] " + pattern, values).toStdString());
}

}  // namespace

void PresenceChannel::SetRoom(const QString& roomId, const QString& roomType) {
  room = {{"roomId", roomId}, {"roomType", roomType}};
  Send("set_room", room);
}

void PresenceChannel::ClearRoom() {
  room = {};
  Send("clear_room");
}

QJsonObject PresenceChannel::FirstMessage() const {
  QJsonObject greeting = Channel::FirstMessage();
  greeting["username"] = PlayerSave::GetPlayerName();
  return greeting;
}

void PresenceChannel::OnConnected() {
  const QJsonObject me = FirstMessage();
  LogPresence("Connected to presence_room as {0} ({1})", {me["username"].toString(), me["userId"].toString()});
  if (!room.isEmpty()) Send("set_room", room);
}

void PresenceChannel::SendHeartbeat() { Send("heartbeat", QJsonObject{{"ts", TicksOf(wallClock->now())}}); }

void PresenceChannel::OnDisconnected() { LogPresence("Disconnected from presence_room.", {}); }

void PresenceChannel::OnMessage(const QString& type, const QJsonValue& payload) {
  const QJsonObject data = payload.toObject();
  if (type == "global_message_clear") return backend.GlobalMessage_OnClear.Emit();
  if (type == "map_event_stop_all") return backend.MapEvent_OnStopAll.Emit();
  if (data.isEmpty()) return;
  if (type == "invite_coop") backend.Presence_OnCoopInvite.Emit(InviteFrom(data));
  if (type == "invite_answer") backend.Presence_OnCoopInviteAnswered.Emit(AnswerFrom(data));
  if (type == "map_event_start") backend.MapEvent_OnStart.Emit(MapEventFrom(data));
  if (type == "mail_badge") {
    LogPresence("mail_badge: unread={0}", {Number(data["unread"])});
    backend.Mail_OnBadgeChanged.Emit(std::max(0, Number(data["unread"])));
    backend.Mail_ListInboxAsync().Detach();
  }
  if (type == "global_announce") {
    constexpr int maxLength = 1000;
    const QString text = SanitizedParagraphs(data["text"].toString(), maxLength);
    LogPresence("Received global_announce: {0} ({1}s)", {TextIn(data, "title"), Number(data["durationSeconds"])});
    backend.GlobalMessage_OnShow.Emit(text.isEmpty() ? TextIn(data, "title") : text,
                                      std::max(1, Number(data["durationSeconds"])));
  }
}
