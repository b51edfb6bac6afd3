#include "friend_entry.h"

#include "friends_local_state.h"
#include "friends_text.h"
#include "game_instance.h"
#include "invitations.h"
#include "language_manager.h"
#include "map_lookup.h"
#include "popup_text.h"
#include "portraits.h"

using Friends = FriendsLocalState;

namespace {

bool EqualsIgnoringCase(const QString& kind, const char* wanted) {
  return kind.compare(QLatin1String(wanted), Qt::CaseInsensitive) == 0;
}

bool IsInCoop(const FriendSummaryData& profile) {
  return profile.isOnline && !profile.currentRoomId.isEmpty() &&
         EqualsIgnoringCase(FriendsText::ParseRoom(profile.currentRoomType).kind, "coop");
}

bool CanReceiveInvite(const FriendSummaryData& profile, const CoopInviteData& ownSession) {
  return !ownSession.roomId.isEmpty() && profile.isOnline &&
         !IsSameSession(profile.currentRoomId, ownSession.roomId);
}

QString MapOrModeName(const QString& kind, const QString& detail) {
  if (const auto mode = EqualsIgnoringCase(kind, "pvp") ? FindPvpMode({}, detail) : Asset<PvpModeData>())
    return mode->GetBattleName();
  const auto map = FindMap(detail);
  return map ? PopupText::Translate(map->mapNameTranslated, map->mapName) : QString();
}

QString DetailOf(const FriendSummaryData& profile) {
  if (!profile.isOnline) {
    const QString since = FriendsText::Since(profile.lastSeen);
    return since.isEmpty() ? QString() : Tr("{0} ago", {since});
  }
  const auto [kind, detail] = FriendsText::ParseRoom(profile.currentRoomType);
  if (kind.isEmpty()) return {};
  const QString modeName = EqualsIgnoringCase(kind, "coop")  ? Tr("Co-op")
                           : EqualsIgnoringCase(kind, "pvp") ? Tr("PvP")
                                                             : kind;
  const QString mapName = MapOrModeName(kind, detail);
  return mapName.isEmpty() ? modeName : modeName + "  ·  " + mapName;
}

// Search results can be friends, blocked players or strangers, so their buttons differ.
void SetRelationAndActions(FriendEntry& entry) {
  const int id = entry.userId;
  if (Friends::IsFriend(id)) {
    entry.relation = "friends";
  } else if (Friends::IsBlocked(id)) {
    entry.relation = "blocked";
  } else if (Friends::IsIncoming(id)) {
    entry.actions = {"accept"};
  } else if (Friends::IsOutgoing(id)) {
    entry.relation = "requested";
  } else {
    entry.actions = {"ask"};
  }
}

}  // namespace

bool CanJoinSessionOf(const FriendSummaryData& profile, const CoopInviteData& ownSession) {
  return IsInCoop(profile) && !IsSameSession(profile.currentRoomId, ownSession.roomId);
}

bool CanInviteFromFriendList(const FriendSummaryData& profile, const CoopInviteData& ownSession) {
  return CanReceiveInvite(profile, ownSession) && !IsInCoop(profile);
}

QString NameOf(const FriendSummaryData& profile) {
  if (!profile.displayName.isEmpty()) return profile.displayName;
  return profile.userId > 0 ? "U" + QString::number(profile.userId) : "?";
}

FriendSummaryData PlaceholderProfile(int userId) { return {.userId = userId}; }

FriendEntry EntryOf(const FriendSummaryData& profile) {
  const bool isPlaying = profile.isOnline && !profile.currentRoomType.isEmpty();
  return {.userId = profile.userId,
          .name = NameOf(profile),
          .icon = IconNameOf(GameInstance::Singleton->GetIconItemById(profile.iconId)),
          .frame = IconNameOf(GameInstance::Singleton->GetFrameItemById(profile.frameId)),
          .level = std::max(profile.level, 0),
          .levelText = Tr("Lv {0}", {profile.level}),
          .hero = PortraitFigureOf(HeroOrFirst(profile.favouriteCharacterId)->characterModel),
          .presence = isPlaying          ? "playing"
                      : profile.isOnline ? "online"
                                         : "offline",
          .status = isPlaying          ? Tr("In game")
                    : profile.isOnline ? Tr("Online")
                                       : Tr("Offline"),
          .detail = DetailOf(profile),
          .canChoose = true};
}

FriendEntry EntryOf(const FriendSummaryData& profile, FriendEntryContext list, const CoopInviteData& ownSession) {
  FriendEntry entry = EntryOf(profile);
  switch (list) {
    case FriendEntryContext::FriendList:
      entry.canInvite = CanInviteFromFriendList(profile, ownSession);
      if (CanJoinSessionOf(profile, ownSession)) entry.actions << "join";
      if (entry.canInvite) entry.actions << "invite";
      entry.actions << "settings";
      break;
    case FriendEntryContext::SearchResult:
      SetRelationAndActions(entry);
      break;
    case FriendEntryContext::IncomingRequest:
      entry.actions = {"accept", "reject"};
      break;
    case FriendEntryContext::BlockedList:
      entry.canChoose = false;
      entry.actions = {"unblock"};
      break;
    case FriendEntryContext::LobbySidebar:
      entry.canChoose = false;
      entry.canInvite = CanReceiveInvite(profile, ownSession);
      entry.actions = {"invite"};
      break;
    case FriendEntryContext::OutgoingRequest:
      entry.relation = "requested";
      entry.actions = {"cancel"};
      break;
  }
  return entry;
}
