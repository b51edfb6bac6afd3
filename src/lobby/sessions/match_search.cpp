#include "match_search.h"

#include "bot_queue.h"
#include "lobby_manager.h"
#include "look_around.h"

namespace {

constexpr double lookEvery = 3;       // s
constexpr double shortestStep = .05;  // s from bot to bot

int RealPlayers() { return int(runner->players.size()); }

// The same for all who look, so they don't pass each other: most people, then the first name.
bool IsBetter(const SessionInfo& one, const SessionInfo& other) {
  return one.players != other.players ? one.players > other.players : one.name < other.name;
}

}  // namespace

void MatchSearch::Begin() {
  End();
  isOn = true;
  since = real().now;
  avoided.clear();
  nextBotAt = Lobby().IsOutOfReach() ? since : since + Lobby().Mode()->delayToAddBots;
  if (!Lobby().IsOutOfReach()) MeetStrangers(end = {}).Detach();
}

void MatchSearch::End() {
  end.Request();
  isOn = false;
  queuedBots = 0;
}

void MatchSearch::Update() {
  if (isOn && IsInVain()) {
    End();
    Lobby().changed.Tell();
  }
  if (isOn && Lobby().CanBegin()) FillPlaces();
  const std::string place = Lobby().IsLeader() || !runner->IsRunning() ? "" : runner->session.name;
  if (std::exchange(ledIn, place) != place) ledSince = real().now;
}

// One at a time, and one goes again if people have come instead.
void MatchSearch::FillPlaces() {
  const PvpModeData& mode = *Lobby().Mode();
  const int capacity = Lobby().CurrentMaxPlayers();
  if (real().now >= nextBotAt) {
    nextBotAt = real().now + std::max(double(mode.delayBetweenBotAdd), shortestStep);
    const int wanted = ComputeDesiredQueuedBots(mode, RealPlayers(), capacity);
    Queue(queuedBots + std::clamp(wanted - queuedBots, -1, 1));
  }
  if (ShouldStartWithCurrentPopulation(mode, RealPlayers(), queuedBots, capacity)) Lobby().StartMatch();
}

void MatchSearch::Queue(int count) {
  if (std::exchange(queuedBots, count) == count) return;
  Lobby().Tell(EncodeQueuedBotsCount(count));
  Lobby().changed.Tell();
}

// Where everybody plays for himself, a person takes the place of a bot at once.
void MatchSearch::OnPlayerJoined() {
  if (!isOn || !Lobby().IsLeader()) return;
  const PvpModeData& mode = *Lobby().Mode();
  if (mode.GetTeamCount() > 2 && mode.GetPlayersPerTeam() == 1)
    Queue(std::min(queuedBots, ComputeDesiredQueuedBots(mode, RealPlayers(), Lobby().CurrentMaxPlayers())));
}

// From then on he is in that one, and looks on from there. Anybody can open a session that looks good and leads
// nowhere.
Task<> MatchSearch::MeetStrangers(Stop) {
  const Lookout lookout;
  while (!lookout.HasSeen()) co_await NextFrame();
  for (;; co_await real().Wait(lookEvery)) {
    if (IsHeldUp()) {
      avoided.insert(ledIn);
      co_await Lobby().MoveToNew();
    } else if (Lobby().CanMove() && !IsWary()) {
      if (const auto better = BetterThanOwn(lookout.Sessions())) co_await Lobby().MoveTo(*better);
    }
  }
}

// Who began it led his friends no more by then, and didn't know it. A stranger who hides a session only holds it
// up.
bool MatchSearch::IsInVain() {
  const auto& [open, visible] = runner->session.settings;
  const bool isAmongFriends = DisplayCode(QString::fromStdString(runner->session.name)) == Lobby().Code();
  return runner->IsRunning() && !runner->IsMaster() && isAmongFriends && open && !visible;
}

// Whoever leads begins at the latest when all bots have come.
bool MatchSearch::IsHeldUp() const {
  constexpr double patience = 10;  // s
  if (ledIn.empty() || Lobby().HasBegun() || !Lobby().Mode()->canAddBots) return false;
  const PvpModeData& mode = *Lobby().Mode();
  const double bots = mode.delayToAddBots + mode.maxBots * std::max(double(mode.delayBetweenBotAdd), shortestStep);
  return real().now > std::max(since, ledSince) + bots + patience;
}

// Whom one has led astray stays where he is as soon as bots can come: the next one might do the same.
bool MatchSearch::IsWary() const { return !avoided.empty() && Seconds() >= Lobby().Mode()->delayToAddBots; }

std::optional<SessionInfo> MatchSearch::BetterThanOwn(const std::vector<SessionInfo>& others) const {
  SessionInfo best = runner->session;
  best.players = RealPlayers();
  const std::string own = best.name;
  for (const SessionInfo& other : others) {
    const bool isSameMatch = IsPvpSession(other) && TextOf(other, "mode") == TextOf(best, "mode") &&
                             other.capacity == best.capacity && !avoided.contains(other.name);
    if (isSameMatch && other.name != own && HasRoom(other) && IsBetter(other, best)) best = other;
  }
  return best.name == own ? std::nullopt : std::optional(best);
}
