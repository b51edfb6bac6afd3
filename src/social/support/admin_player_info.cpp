#include "admin_player_info.h"

#include "game_instance.h"
#include "map_lookup.h"
#include "portraits.h"

namespace {

QString ActivityText(const GMPlayerProfileDto& profile) {
  if (!profile.isOnline) return "Offline";
  if (profile.currentRoomId.isEmpty()) return "Online (Idle)";
  const QString kind = profile.currentRoomType.isEmpty() ? "In Room" : profile.currentRoomType;
  return kind + " (" + profile.currentRoomId + ")";
}

}  // namespace

void AdminPlayerInfo::SetBanStatus(const QString& newStatus) {
  const auto is = [&](const char* wanted) {
    return newStatus.compare(QLatin1String(wanted), Qt::CaseInsensitive) == 0;
  };
  status = newStatus.isEmpty() ? "REGULAR" : newStatus;
  isBanned = canUnban = is("BANNED");
  canBan = is("REGULAR");
}

AdminPlayerInfo PlayerInfoOf(const GMPlayerProfileDto& profile) {
  const GameInstance& data = *GameInstance::Singleton;
  const auto hero = data.GetCharacterDataById(profile.favouriteCharacterId);
  AdminPlayerInfo player{
      .id = profile.userId,
      .name = profile.displayName,
      .icon = IconNameOf(data.GetIconItemById(profile.iconId)),
      .frame = IconNameOf(data.GetFrameItemById(profile.frameId)),
      .portrait = hero ? PortraitFigureOf(hero->characterModel) : QString(),
      .rank = profile.rank.rank < 1
                  ? "(Unranked)"
                  : QString("Rank #%1 (Score %2)").arg(profile.rank.rank).arg(profile.rank.score),
      .isOnline = profile.isOnline,
      .activity = ActivityText(profile)};
  player.SetBanStatus(profile.account.status);
  return player;
}
