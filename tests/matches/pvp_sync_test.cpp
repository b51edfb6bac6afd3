// A match from its countdown to its end, with three players and a master who may fall silent in the middle.
#include "match_test.h"

class PvpSyncTest : public MatchTest {
 protected:
  // Ann leads, and is on her own: who fights her can do so whatever the draw of the sides.
  static std::vector<int> Scores() { return {Hub().GetTeamScore(0), Hub().GetTeamScore(1)}; }
  static bool IsDown() { return Own().IsDead(); }
  const Peer& Foe(const Peer& of) const {
    const int side = of([] { return int(Own().TeamId()); });
    for (const Peer* peer : peers)
      if (peer->game && (*peer)([] { return int(Own().TeamId()); }) != side) return *peer;
    throw std::logic_error("he has no foe");
  }
};

TEST_F(PvpSyncTest, TheClockMovesOnTheSeventhSecondAndAnEvenScoreIsADraw) {
  Begin("teams", 0, [](PvpModeData& rules) { rules.matchTimeSeconds = 30; });
  EXPECT_EQ(All([] { return Hub().TimeLeft(); }), Each(30));
  Play(1.1);
  EXPECT_EQ(All([] { return Hub().TimeLeft(); }), Each(29));
  ann([] { Hub().SetTeamScore(0, 5), Hub().SetTeamScore(1, 5); });
  Play(28.5);
  EXPECT_EQ(All([] { return Hub().IsOver(); }), Each(false));
  Play(.6);
  EXPECT_EQ(All([] { return Hub().end->winner; }), Each(-1));
}

TEST_F(PvpSyncTest, NobodyStandsInAnotherWhoeverPlacesThem) {
  Begin("teams", 3);
  ann([] {
    for (const Ref<CharacterEntity>& one : Hub().Heroes())
      for (const Ref<CharacterEntity>& other : Hub().Heroes())
        if (one != other) EXPECT_GT(FlatDistance(one->object().Position(), other->object().Position()), 1);
  });
}

TEST_F(PvpSyncTest, TheKillThatReachesTheLimitEndsItOnceForAll) {
  Begin("trio", 0, [](PvpModeData& rules) { rules.killLimit = 2; });
  const Peer& killer = Foe(bob);
  const int side = killer([] { return int(Own().TeamId()); });
  Fell(bob, killer);
  Play(4);
  EXPECT_EQ(All([] { return Hub().IsOver(); }), Each(false));
  Fell(bob, killer);
  Fell(killer, bob);  // in the same moment
  Play(.3);
  EXPECT_EQ(All([] { return Hub().end->winner; }), Each(side));
  Play(3);
  EXPECT_EQ(All(Scores), Each(ann(Scores)));
}

TEST_F(PvpSyncTest, WhoFallsRisesAtHisTeamsPlaceWhoeverLeadsByThen) {
  Begin("trio");
  const Peer& killer = Foe(bob);
  Fell(bob, killer);
  Play(.3);
  EXPECT_TRUE(bob(IsDown));
  EXPECT_EQ(All([] { return Scores()[0] + Scores()[1]; }), Each(1));
  ann.game.reset();
  Play(12);
  EXPECT_FALSE(bob(IsDown));
  EXPECT_EQ(All([] { return Scores()[0] + Scores()[1]; }), Each(1));
  EXPECT_LT(bob([] {
              return FlatDistance(
                  Own().object().Position(),
                  (*GameplayManager::Singleton)->GetTeamSpawnTransform(Own().TeamId())->Position());
            }),
            5);
}

TEST_F(PvpSyncTest, StarsGoToWhoBringsTheirOwnerDown) {
  Begin("stars");
  const Peer& hunter = Foe(bob);
  const int side = hunter([] { return int(Own().TeamId()); });
  for (int kill = 0; kill < 6; ++kill) {
    Fell(bob, hunter);
    Play(4.5);
  }
  EXPECT_EQ(All([&] { return Hub().GetTeamScore(side); }), Each(12));
  Fell(hunter, bob);
  Play(.3);
  EXPECT_EQ(All([&] { return Hub().GetTeamScore(1 - side); }), Each(7));
  Play(4.5);
  Fell(hunter, bob);
  Play(.3);
  EXPECT_EQ(All([&] { return Hub().GetTeamScore(1 - side); }), Each(9));
}
