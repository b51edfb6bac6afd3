#include "ui_coop_invite_popup.h"

#include <cmath>

#include "audio_manager.h"
#include "backend_manager.h"
#include "friend_entry.h"
#include "friends_local_state.h"
#include "iap_manager.h"
#include "invitations.h"
#include "joining_room_view.h"
#include "language_manager.h"
#include "lobby_door.h"
#include "overlay_keys.h"
#include "places.h"
#include "popup_text.h"
#include "run_owner.h"
#include "ways.h"

namespace {

bool IsSameCall(const CoopInviteData& one, const CoopInviteData& other) {
  return one.fromUserId == other.fromUserId && one.roomId == other.roomId;
}

// From somebody who is blocked, or to where the player is already.
bool IsVain(const CoopInviteData& invite) {
  return FriendsLocalState::IsBlocked(invite.fromUserId) ||
         IsSameSession(invite.roomId, lobbyDoor->Offer().roomId);
}

bool IsBuying() {
  const Ref<Room> front = (*Ways::Singleton)->Front();
  const Ref<IAPManager>& packs = *IAPManager::Singleton;
  return (front && front->busy) || (packs && !packs->PendingProductId.isEmpty());
}

QString ModeOf(const CoopInviteData& invite) {
  if (!IsPvp(invite.roomType)) return Tr("Co-op");
  const auto mode = FindPvpMode(invite.modeKey, invite.mapName);
  return mode ? Tr("PvP") + " " + mode->GetFormatLabel() : Tr("PvP");
}

}  // namespace

void UICoopInvitePopup::Awake() {
  BackendManager::Service->Presence_OnCoopInvite.Add<&UICoopInvitePopup::OnCoopInvite>(*this);
  FriendsLocalState::Changed->Add<&UICoopInvitePopup::Write>(*this);
  LanguageManager::Instance->onLanguageChanged.Add<&UICoopInvitePopup::Write>(*this);
}

void UICoopInvitePopup::OnCoopInvite(CoopInviteData invite) {
  if (IsVain(invite)) return;
  if (waiting && !IsSameCall(waiting->invite, invite)) Answer(waiting->invite, true);
  waiting = {invite, real().now};
}

// Not before it is known whom the player has blocked, and not while something is bought, joined or loaded.
bool UICoopInvitePopup::CanBeSeen() {
  constexpr double patience = 5;  // s
  if (!FriendsLocalState::HasBlockedListing()) {
    if (real().now < askedAt + patience) return false;
    askedAt = real().now;
    BackendManager::Service->Friends_ListBlockedAsync().Detach();
    return false;
  }
  return !runOwner->IsLoading() && !IsBuying() && !(*JoiningRoomView::Singleton)->IsJoining();
}

void UICoopInvitePopup::Update() {
  if (waiting && IsVain(waiting->invite)) waiting.reset();
  if (waiting && CanBeSeen()) Show(std::exchange(waiting, {})->invite);
  if (waiting && real().now > waiting->since + inviteLifetimeSeconds)
    Answer(std::exchange(waiting, {})->invite, true);
  if (!shown) return;
  takesPresses = guard.IsOver(real().now, IsAnyPointerPressed());
  const double rest = std::max(shown->since + inviteLifetimeSeconds - real().now, 0.);
  clock = PopupText::Countdown(int(std::ceil(rest)));
  left = std::ceil(rest) / inviteLifetimeSeconds;
  if (rest > 0) return;
  isOpen = false;
  Answer(std::exchange(shown, {})->invite, true);
}

// Who calls again and again mustn't keep the player from saying no.
void UICoopInvitePopup::Show(const CoopInviteData& next) {
  const bool isSomebodyElse = !shown || shown->invite.fromUserId != next.fromUserId;
  if (shown && !IsSameCall(shown->invite, next)) Answer(shown->invite, true);
  shown = {next, real().now};
  isOpen = true;
  if (isSomebodyElse) {
    guard.Begin(real().now);
    takesPresses = false;
    AudioManager::Singleton->PlayAudio("friend-calls", "master");
  }
  if (next.fromUserId > 0 && !FriendsLocalState::HasProfile(next.fromUserId))
    BackendManager::Service->Friends_GetUserSummariesAsync({next.fromUserId}).Detach();
  Write();
}

void UICoopInvitePopup::Write() {
  if (!shown) return;
  const CoopInviteData& invite = shown->invite;
  const auto known = FriendsLocalState::GetProfile(invite.fromUserId);
  const FriendEntry caller =
      EntryOf(known.value_or(StrangerWith(invite.fromUserId)), FriendEntryContext::FriendList);
  const SessionPlace place = PlaceOf(invite);
  card = {.name = invite.fromUsername.isEmpty() ? "?" : invite.fromUsername,
          .icon = caller.icon,
          .frame = caller.frame,
          .isPvp = IsPvp(invite.roomType),
          .mode = ModeOf(invite),
          .place = place.name,
          .picture = place.picture.name,
          .players = std::max(invite.capacity, 0),
          .room = Tr("Room {0}", {DisplayCode(invite.roomId)})};
}

void UICoopInvitePopup::Answer(const CoopInviteData& invite, bool isExpired) {
  if (invite.fromUserId < 1 || invite.roomId.isEmpty()) return;
  BackendManager::Service->Presence_SendCoopInviteAnswerAsync(invite.fromUserId, invite.roomId, isExpired)
      .Detach();
}

void UICoopInvitePopup::Accept() {
  Do([&] {
    if (!shown || !takesPresses) return;
    isOpen = false;
    (*JoiningRoomView::Singleton)->Join(std::exchange(shown, {})->invite);
  });
}

void UICoopInvitePopup::Decline() {
  Do([&] {
    if (!shown || !takesPresses) return;
    isOpen = false;
    Answer(std::exchange(shown, {})->invite, false);
  });
}
