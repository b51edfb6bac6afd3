#include "kill_feed.h"
#include "language_manager.h"
#include "pvp_end_view.h"
#include "pvp_roster.h"
#include "pvp_score_tally.h"
#include "pvp_scoreboard.h"
#include "quiet_run.h"
#include "stand_in_match.h"
#include "ui_gameplay_hud.h"

using enum PvpModeType;

class PvpBoards : public QuietRunTest {
 protected:
  void Begin(PvpModeType mode) {
    QuietRunTest::Begin();
    Manager().timeDisplayFormat = TimeFormat::Seconds;
    match = StandInMatch::Begin(mode);
  }
  static UIGameplay& Ui() { return **UIGameplay::Singleton; }
  static PvpScoreboard& Board() { return *Ui().scoreboard; }
  static PvpRoster& Roster() { return *Ui().roster; }
  static Ref<CharacterEntity> Join(const QString& nickname, int team) {
    return StandInMatch::Join(Hero().characterData, nickname, team, {3, 0, 0});
  }
  static QList<int> Scores() {
    QList<int> scores;
    for (const TeamScore& team : *Board().teams) scores << team.score;
    return scores;
  }
  static void Kills(const QString& killer, const QString& victim, int times = 1) {
    while (times-- > 0) PvpScoreTally::RecordKill("Knight", killer, "Wizard", victim);
  }
  static PvpEndView& End(PvpModeType mode, int winner, const QList<int>& scores = {}, int place = -1) {
    Endings().ShowPvpEndScreen(mode, winner, scores, place);
    return *The<PvpEndView>();
  }

  Ref<StandInMatch> match;
};

TEST_F(PvpBoards, EachModeHasItsOwnBoardInPlaceOfTheClock) {
  Begin(TeamDeathmatch);
  match->scores = {1, 2, 3, 4, 5, 6};
  match->timeLeft = -3;
  Play(.1);
  EXPECT_FALSE(Ui().Hud->showsClock);
  EXPECT_EQ(Board().timer, "0s");
  EXPECT_EQ(Scores(), QList({1, 2, 3, 4}));
  EXPECT_TRUE(Board().teams->at(0).isMine);
  EXPECT_EQ(Board().teams->at(1).color, UIGameplayHud::enemyTeamColor);

  match->mode = Arena;
  Play(.1);
  EXPECT_EQ(Board().timer, "");
  EXPECT_EQ(Board().killLimit, 20);

  const auto rival = Join("Anna", 1);
  match->mode = BattleRoyale;
  Play(.1);
  EXPECT_EQ(Scores(), QList<int>());
  rival->characterStatsComponent->ReceiveDamage(1e6f);
  Play(.2);
  EXPECT_EQ(Board().alive, 2);  // they are counted twice a second
  Play(.3);
  EXPECT_EQ(Board().alive, 1);

  Destroy(match->object());
  Play(.1);
  EXPECT_FALSE(Board().isShown);
}

TEST_F(PvpBoards, PushedGoalsStandUntilTheRulesCountAnew) {
  Begin(GoalRush);
  Board().PushGoalRushScore(2, 1);
  Play(.1);
  EXPECT_EQ(Scores(), QList({2, 1}));
  match->scores = {3, 0};
  Play(.1);
  EXPECT_EQ(Scores(), QList({3, 1}));
}

TEST_F(PvpBoards, TheCountdownPunchesOnceForEachValue) {
  Begin(Arena);
  match->teamsAssigned = false;
  match->countdown = 3;
  Play(.1);
  EXPECT_EQ(Board().countdownText, "");
  match->teamsAssigned = true;
  QStringList punched;
  for (const int second : {3, 2, 1, 0, -1}) {
    match->countdown = second;
    match->readyBanner = second == 0;
    for (int frame = 0; frame < 50; ++frame) {
      const float before = Board().countdownScale;
      game.Frame(.02);
      if (Board().countdownScale > before) punched << Board().countdownText;
    }
  }
  EXPECT_EQ(punched, QStringList({"3", "2", "1", "Ready"}));
  EXPECT_EQ(Board().countdownText, "");
}

TEST_F(PvpBoards, LanesHaveTheirOwnClockAndCountdown) {
  Begin(Moba);
  match->laneTimer = NAN;
  match->syncedTimer = 77;
  match->laneCountdown = 2.2f;
  Play(.1);
  EXPECT_EQ(Board().timer, "0s");
  EXPECT_EQ(Board().countdownText, "3");
  match->laneCountdown = 0;
  match->isLaneActive = true;
  Play(.9);
  EXPECT_EQ(Board().timer, "77s");
  EXPECT_EQ(Board().countdownText, "Ready");
  match->syncedTimer.reset();
  match->laneTimer = 8.1f;
  Play(.2);
  EXPECT_EQ(Board().timer, "9s");
  EXPECT_EQ(Board().countdownText, "");
}

TEST_F(PvpBoards, TeammatesHaveRowsAndEnemiesOnlyWhileTheyAreDown) {
  Begin(TeamDeathmatch);
  match->teamsAssigned = false;
  const auto mate = Join("<b>Anna</b>", 0), fallenMate = Join("Bert", 0), enemy = Join("Cleo", 1);
  fallenMate->characterStatsComponent->ReceiveDamage(1e6f);
  Play(.1);
  EXPECT_TRUE(Roster().allies->isEmpty());
  match->teamsAssigned = true;
  Play(.1);
  ASSERT_EQ(Roster().allies->size(), 1);
  EXPECT_EQ(Roster().allies->first().nickname, "<b>Anna</b>");
  runScreen->UpdateAllyMiniHud(mate, .25f);
  EXPECT_EQ(Roster().allies->first().hpBar, .25f);

  for (const auto& hero : {mate, enemy, enemy}) Roster().ShowDeathEntry(hero, 5);
  ASSERT_EQ(Roster().deaths->size(), 1);
  EXPECT_EQ(Roster().deaths->first().countdown, 5);
  runScreen->ShowRevival(enemy, -2);
  runScreen->ShowRevival(mate, 1);
  EXPECT_EQ(Roster().deaths->first().countdown, 0);
  EXPECT_EQ(Roster().allies->first().deadCountdown, 1);
  Roster().HideDeathEntry(mate);
  EXPECT_EQ(Roster().allies->first().deadCountdown, 0);

  for (const auto& hero : {mate, enemy}) Destroy(hero->object());
  Play(.1);
  EXPECT_TRUE(Roster().allies->isEmpty() && Roster().deaths->isEmpty());
}

TEST_F(PvpBoards, InABattleRoyaleNobodyIsATeammate) {
  Begin(BattleRoyale);
  const auto other = Join("Anna", 0);
  Play(.1);
  for (const auto& hero : {other, Manager().character}) Roster().ShowDeathEntry(hero, 5);
  EXPECT_TRUE(Roster().allies->isEmpty());
  EXPECT_EQ(Roster().deaths->size(), 1);
  Roster().ClearAllDeathEntries();
  EXPECT_TRUE(Roster().deaths->isEmpty());
}

TEST_F(PvpBoards, SevenKillsKeepSixRowsWhichFade) {
  Begin(TeamDeathmatch);
  KillFeed& feed = *Ui().killFeed;
  for (int kill = 1; kill <= 7; ++kill)
    feed.PushKillFeed("", QString::number(kill), "", "Bert", kill == 7 ? 1 : 4);
  ASSERT_EQ(feed.entries->size(), 6);
  EXPECT_EQ(feed.entries->first().killerNick, "2");
  Play(2.6);
  ASSERT_EQ(feed.entries->size(), 5);
  EXPECT_FALSE(feed.entries->first().isFading);
  Play(.25);
  EXPECT_TRUE(feed.entries->first().isFading);
  Play(.3);
  EXPECT_TRUE(feed.entries->isEmpty());
}

TEST_F(PvpBoards, TheTallyBeginsWithTheSceneAndATieGoesToFewerDeaths) {
  Kills("Stale", "", 9);
  Begin(TeamDeathmatch);
  Kills("Anna", "Anna");
  EXPECT_EQ(End(TeamDeathmatch, 0).mvpName, "");
  PlayerSave::SetPlayerName("Anna");
  for (const char* killer : {"Anna", "Bert", "Cleo"}) Kills(killer, "Dora", 5);
  const PvpEndView& end = End(TeamDeathmatch, 0);
  EXPECT_EQ(end.mvpName, "Bert");
  EXPECT_EQ(end.mvpKillsText, "5 kills");
  EXPECT_EQ(std::pair(end.kills, end.deaths), std::pair(5, 1));
}

TEST_F(PvpBoards, TheResultTellsEachOutcome) {
  Begin(Moba);
  Hero().SetOfflineTeam(1);
  match->scores = {7, 4};
  Manager().SetTeamScore(0, 6);
  Manager().SetTeamScore(1, 8);
  match->winnings.WinMapRewards = {{.accountExp = 50}};
  const struct {
    PvpModeType mode;
    int winner;
    QList<int> scores;
    int place;
    QString shown;
  } cases[] = {
      {TeamDeathmatch, 1, {3, 9}, -1, "Victory!|We won!|Points: 3 x 9|9:3|good paid"},
      {GoalRush, 0, {2, 1}, -1, "Defeat|Team 1 wins|Goals: 2 x 1|1:2|"},
      {StarHunt, -1, {5}, -1, "Draw|It's a draw!||8:5|draw"},
      {Moba, 0, {}, -1, "Defeat|Team 1 wins|Towers: 7 x 4|4:7|"},
      {Arena, 1, {}, -1, "Victory!|We won!|Reached the kill limit first|8:6|good paid"},
      {BattleRoyale, -1, {}, 1, "#1||Your place: #1||good badge paid"},
      {BattleRoyale, 1, {}, 3, "#3||Your place: #3||good badge"},
      {BattleRoyale, -1, {}, 0, "#99||Your place: #99||"},
  };
  for (const auto& one : cases) {
    const PvpEndView& end = End(one.mode, one.winner, one.scores, one.place);
    const QString marks = QString(end.isGood ? "good " : "") + (end.isDraw ? "draw " : "") +
                          (end.hasTop3Badge ? "badge " : "") + (end.rewards->isEmpty() ? "" : "paid");
    const QString scores = end.hasScores ? Fill("{0}:{1}", {end.myScore, end.otherScore}) : "";
    const QStringList shown{end.resultText, end.winnerText, end.summaryText, scores, marks.trimmed()};
    EXPECT_EQ(shown.join('|').toStdString(), one.shown.toStdString());
  }
  LanguageManager::Instance->SetLanguage("es");
  EXPECT_EQ(The<PvpEndView>()->summaryText, "Tu puesto: #99");
}
