#include "found_player.h"

#include "game_instance.h"
#include "places.h"
#include "portraits.h"

namespace {

QString Activity(const GMPlayerProfileDto& who) {
  if (!who.isOnline) return "Offline";
  if (who.currentRoomId.isEmpty()) return "Online (Idle)";
  const QString kind = who.currentRoomType.isEmpty() ? "In Room" : who.currentRoomType;
  return kind + " (" + who.currentRoomId + ")";
}

}  // namespace

void FoundPlayer::SetStatus(const QString& told) {
  const auto is = [&](const char* wanted) {
    return told.compare(QLatin1String(wanted), Qt::CaseInsensitive) == 0;
  };
  status = told.isEmpty() ? "REGULAR" : told;
  isBanned = canUnban = is("BANNED");
  canBan = is("REGULAR");
}

FoundPlayer FoundPlayerOf(const GMPlayerProfileDto& profile) {
  const GameInstance& data = *GameInstance::Singleton;
  const auto hero = data.GetCharacterDataById(profile.favouriteCharacterId);
  FoundPlayer player{.id = profile.userId,
                     .name = profile.displayName,
                     .icon = PictureOf(data.GetIconItemById(profile.iconId)),
                     .frame = PictureOf(data.GetFrameItemById(profile.frameId)),
                     .portrait = hero ? FigureOf(hero->characterModel) : QString(),
                     .rank = profile.rank.rank < 1
                                 ? "(Unranked)"
                                 : QString("Rank #%1 (Score %2)").arg(profile.rank.rank).arg(profile.rank.score),
                     .isOnline = profile.isOnline,
                     .activity = Activity(profile)};
  player.SetStatus(profile.account.status);
  return player;
}
