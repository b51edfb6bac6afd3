#include "pvp_end_view.h"

#include "gameplay_manager.h"
#include "language_manager.h"
#include "overlay_keys.h"
#include "player_save.h"
#include "portraits.h"
#include "pvp_score_tally.h"
#include "run_endings.h"

namespace {

constexpr int lastGoodPlace = 3;

const Ref<GameplayManager>& Run() { return *GameplayManager::Singleton; }

QString NameOf(PvpModeType mode) {
  switch (mode) {
    case PvpModeType::TeamDeathmatch:
      return Tr("Team Deathmatch");
    case PvpModeType::Arena:
      return Tr("Arena");
    case PvpModeType::BattleRoyale:
      return Tr("Battle Royale");
    case PvpModeType::Moba:
      return Tr("MOBA");
    case PvpModeType::GoalRush:
      return Tr("Goal Rush");
    case PvpModeType::CrystalRun:
      return Tr("Crystal Run");
    case PvpModeType::StarHunt:
      return Tr("Star Hunt");
    case PvpModeType::VaultRaid:
      return Tr("Vault Raid");
  }
  return QString::number(int(mode));
}

QString DetailOf(PvpModeType mode) {
  if (mode == PvpModeType::Arena) return Tr("First team to the kill limit wins");
  return mode == PvpModeType::Moba ? Tr("Towers destroyed") : QString();
}

int ScoreOf(int team, const QList<int>& finalScores) {
  return finalScores.value(team, Run() ? Run()->GetTeamScore(team) : 0);
}

}  // namespace

void PvpEndView::Awake() { LanguageManager::Instance->onLanguageChanged.Add<&PvpEndView::Write>(*this); }

void PvpEndView::Show(PvpModeType played, int winner, int myTeam, const QList<int>& scores, int myPlacement,
                      const Ref<CharacterEntity>& me) {
  mode = played;
  winnerTeam = winner;
  finalScores = scores;
  placement = myPlacement;

  const bool isRoyale = mode == PvpModeType::BattleRoyale;
  won = isRoyale ? placement == 1 : winnerTeam >= 0 && winnerTeam == myTeam;
  isDraw = !isRoyale && winnerTeam < 0;
  hasTop3Badge = isRoyale && placement >= 1 && placement <= lastGoodPlace;
  isGood = won || hasTop3Badge;
  hasScores = !isRoyale;
  myScore = ScoreOf(myTeam, scores);
  otherScore = ScoreOf(myTeam == 0 ? 1 : 0, scores);

  if (me && me->characterModel) portrait = FigureOf(*me->characterModel);
  const QString nick = me && me->IsNetworked() ? me->Nickname() : PlayerSave::GetPlayerName();
  const auto mine = PvpScoreTally::Find(nick).value_or(PvpScoreTally::Entry());
  kills = mine.kills;
  deaths = mine.deaths;
  const auto mvp = PvpScoreTally::Mvp().value_or(PvpScoreTally::Entry());
  mvpName = mvp.nick;
  mvpIcon = mvp.icon;
  mvpKills = mvp.kills;
  Write();
}

void PvpEndView::Write() {
  resultText = !hasScores ? Tr("#{0}", {placement}) : won ? Tr("Victory!") : isDraw ? Tr("Draw") : Tr("Defeat");
  modeText = NameOf(mode);
  winnerText = WinnerLine();
  summaryText = SummaryLine();
  detailText = DetailOf(mode);
  mvpKillsText = mvpKills == 1 ? Tr("1 kill") : Tr("{0} kills", {mvpKills});
  const bool isPaid = won && Run() && !Run()->pvpModeKey.isEmpty();
  rewards = isPaid ? LinesOf(matchStandings->WinningsOf(Run()->pvpModeKey)) : QList<RewardLine>();
}

QString PvpEndView::WinnerLine() const {
  if (!hasScores) return {};
  return isDraw ? Tr("It's a draw!") : won ? Tr("We won!") : Tr("Team {0} wins", {winnerTeam + 1});
}

QString PvpEndView::SummaryLine() const {
  if (mode == PvpModeType::Arena) return Tr("Reached the kill limit first");
  if (mode == PvpModeType::BattleRoyale) return Tr("Your place: #{0}", {placement});
  if (finalScores.size() < 2) return {};
  const std::vector<Gap> scores{finalScores[0], finalScores[1]};
  if (mode == PvpModeType::Moba) return Tr("Towers: {0} x {1}", scores);
  if (mode == PvpModeType::GoalRush) return Tr("Goals: {0} x {1}", scores);
  if (mode == PvpModeType::CrystalRun) return Tr("Gems: {0} x {1}", scores);
  if (mode == PvpModeType::StarHunt) return Tr("Stars: {0} x {1}", scores);
  return Tr("Points: {0} x {1}", scores);
}

void PvpEndView::Update() {
  if (IsGoldButtonKeyPressed()) Leave();
}

void PvpEndView::Leave() {
  Do([&] {
    if (!std::exchange(busy, true)) endings->ReturnToMainMenu();
  });
}
