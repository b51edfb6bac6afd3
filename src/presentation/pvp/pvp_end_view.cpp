#include "pvp_end_view.h"

#include "gameplay_manager.h"
#include "language_manager.h"
#include "overlay_keys.h"
#include "portraits.h"
#include "pvp_score_tally.h"
#include "run_endings.h"

namespace {

constexpr int lastGoodPlace = 3;

const Ref<GameplayManager>& Run() { return *GameplayManager::Singleton; }

Winnings WinningsOf(const PvpModeData& mode) {
  return {mode.WinMapRewards, mode.rewardType,    mode.iconItem,
          mode.frameItem,     mode.characterData, mode.inventoryItem};
}

int ScoreOf(int team, const QList<int>& finalScores) {
  return finalScores.value(team, Run() ? Run()->GetTeamScore(team) : 0);
}

}  // namespace

void PvpEndView::Awake() { LanguageManager::Instance->onLanguageChanged.Add<&PvpEndView::Write>(*this); }

void PvpEndView::Show(int winner, int myTeam, const QList<int>& scores, int myPlacement,
                      const Ref<CharacterEntity>& me) {
  mode = PlayedMode();
  winnerTeam = winner;
  finalScores = scores;
  placement = myPlacement;

  canWatch = bool(endings->lookOn);
  const bool isRoyale = mode.modeType == PvpModeType::BattleRoyale;
  won = isRoyale ? placement == 1 : winnerTeam >= 0 && winnerTeam == myTeam;
  isDraw = !isRoyale && winnerTeam < 0;
  hasTop3Badge = isRoyale && placement >= 1 && placement <= lastGoodPlace;
  isGood = won || hasTop3Badge;
  hasScores = !isRoyale;
  winnerName = Tr("Rival");
  for (const Ref<CharacterEntity>& hero : FindAll<CharacterEntity>())
    if (hero->TeamId() == winner) winnerName = hero->Nickname();
  myScore = ScoreOf(myTeam, scores);
  otherScore = ScoreOf(myTeam == 0 ? 1 : 0, scores);

  if (me && me->characterModel) portrait = FigureOf(*me->characterModel);
  const auto mine = PvpScoreTally::Of(me);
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
  modeText = mode.GetBattleName();
  winnerText = WinnerLine();
  summaryText = SummaryLine();
  detailText = DetailLine();
  mvpKillsText = mvpKills == 1 ? Tr("1 kill") : Tr("{0} kills", {mvpKills});
  rewards = won ? LinesOf(WinningsOf(mode)) : QList<RewardLine>();
}

QString PvpEndView::WinnerLine() const {
  if (!hasScores) return {};
  if (isDraw) return Tr("It's a draw!");
  if (mode.GetPlayersPerTeam() > 1) return won ? Tr("We won!") : Tr("The other team won");
  return won ? Tr("You won!") : Tr("{0} won", {winnerName});
}

QString PvpEndView::DetailLine() const {
  if (mode.modeType == PvpModeType::Arena) return Tr("First team to the kill limit wins");
  return mode.modeType == PvpModeType::Moba ? Tr("Towers destroyed") : QString();
}

QString PvpEndView::SummaryLine() const {
  if (mode.modeType == PvpModeType::Arena) {
    // Below the limit nobody wins, unless the others are gone.
    const bool isForfeit = winnerTeam >= 0 && ScoreOf(winnerTeam, finalScores) < mode.killLimit;
    return isForfeit ? Tr("The others have left") : Tr("Reached the kill limit first");
  }
  if (mode.modeType == PvpModeType::BattleRoyale) return Tr("Your place: #{0}", {placement});
  if (finalScores.size() < 2) return {};
  const std::vector<Gap> scores{int(myScore), int(otherScore)};  // as the plates above have it
  if (mode.modeType == PvpModeType::Moba) return Tr("Towers: {0} x {1}", scores);
  if (mode.modeType == PvpModeType::GoalRush) return Tr("Goals: {0} x {1}", scores);
  if (mode.modeType == PvpModeType::CrystalRun) return Tr("Gems: {0} x {1}", scores);
  if (mode.modeType == PvpModeType::StarHunt) return Tr("Stars: {0} x {1}", scores);
  if (mode.modeType == PvpModeType::VaultRaid) return Tr("Vaults: {0}% x {1}%", scores);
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

void PvpEndView::Watch() {
  Do([&] { endings->LookOn(); });
}
