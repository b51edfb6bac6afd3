#include "pvp_scoreboard.h"

#include "character_entity.h"
#include "language_manager.h"
#include "match_services.h"
#include "ui_gameplay.h"
#include "ui_gameplay_hud.h"

namespace {

constexpr double aliveScanPause = .5;   // s
constexpr double laneReadyTime = 1;     // s
constexpr float leastCountdown = .05f;  // s
constexpr float longestTime = 1e6f;     // s
const QColor undecidedTeamColor = "#424756";

int RoundedUp(float seconds) {
  return std::isfinite(seconds) ? int(std::ceil(std::clamp(seconds, 0.f, longestTime))) : 0;
}

bool IsLaneCounting() { return laneMatch->PreMatchCountdownRemaining() > leastCountdown; }

std::optional<int> CountdownOfRules() {
  if (matchStandings->StartCountdownLeft() > 0) return matchStandings->StartCountdownLeft();
  if (matchStandings->ReadyBannerLeft() > 0) return PvpScoreboard::CountdownReady;
  return {};
}

}  // namespace

void PvpScoreboard::Update() {
  isShown = Hero() && matchRules->IsReady();
  if (!isShown) return ShowCountdown({});
  const PvpModeType mode = matchRules->GetMode();
  const bool isLanes = mode == PvpModeType::Moba, isArena = mode == PvpModeType::Arena;
  const bool isTimed = !isLanes && !isArena && !IsBattleRoyale();

  ShowTeams(isTimed || isArena ? std::min(matchStandings->TeamCount(), mostTeams) : 0);
  ShowTime(isTimed ? matchStandings->TimeLeft() : isLanes ? LaneTime() : std::nullopt);
  killLimit = isArena ? matchStandings->KillLimit() : -1;
  IsBattleRoyale() ? CountTheLiving() : void(alive = -1);
  ShowCountdown(isLanes ? LaneCountdown() : StartCountdown());
  countdownScale = object().Find<UIGameplayHud>()->CountdownScale();
}

void PvpScoreboard::PushGoalRushScore(int team0Goals, int team1Goals) {
  scores[0] = team0Goals;
  scores[1] = team1Goals;
}

void PvpScoreboard::ShowTeams(int count) {
  QList<TeamScore> next;
  for (int team = 0; team < count; ++team) {
    const int score = matchRules->GetTeamScore(team);
    if (std::exchange(scoresOfRules[team], score) != score) scores[team] = score;
    const std::optional<QColor> color = UIGameplayHud::TeamColor(team);
    next << TeamScore{scores[team], color.value_or(undecidedTeamColor), color && team == Hero()->TeamId()};
  }
  teams = next;
}

void PvpScoreboard::ShowTime(std::optional<int> seconds) {
  if (std::exchange(shownTime, seconds) != seconds) timer = seconds ? UIGameplay::TimeText(*seconds) : QString();
}

void PvpScoreboard::CountTheLiving() {
  if (aliveScan.Age() < aliveScanPause) return;
  aliveScan.Mark();
  alive = int(std::ranges::count_if(FindAll<CharacterEntity>(), [](const auto& hero) { return !hero->IsDead(); }));
}

std::optional<int> PvpScoreboard::StartCountdown() {
  return matchRules->TeamsAssigned() ? CountdownOfRules() : std::nullopt;
}

std::optional<int> PvpScoreboard::LaneTime() {
  if (!*laneMatch) return {};
  const bool isCounting = matchRules->IsPreMatchLockActive() || IsLaneCounting();
  if (const std::optional<int> synced = laneMatch->SyncedTimerSecs(); synced && !isCounting) return synced;
  return RoundedUp(laneMatch->MatchTimer());
}

std::optional<int> PvpScoreboard::LaneCountdown() {
  if (!*laneMatch) return {};
  const bool isActive = laneMatch->IsMatchActive();
  if (!std::exchange(wasLaneMatchActive, isActive) && isActive) laneStart.Mark();
  if (const std::optional<int> value = CountdownOfRules()) return value;
  if (IsLaneCounting()) return RoundedUp(laneMatch->PreMatchCountdownRemaining());
  if (laneStart.Age() < laneReadyTime) return CountdownReady;
  return {};
}

void PvpScoreboard::ShowCountdown(std::optional<int> value) {
  if (std::exchange(shownCountdown, value) == value) return;
  WriteCountdown();
  if (value) object().Find<UIGameplayHud>()->PunchCountdown();
}

void PvpScoreboard::WriteCountdown() {
  isReady = shownCountdown == CountdownReady;
  countdownText = isReady ? Tr("Ready") : shownCountdown ? QString::number(*shownCountdown) : QString();
}
