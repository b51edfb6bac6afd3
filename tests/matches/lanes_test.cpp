// The match with lanes: waves, towers that fall from the outside in, and the nexus.
#include "match_test.h"
#include "minion_entity.h"
#include "moba_gameplay_manager.h"
#include "tower_entity.h"

class LanesTest : public MatchTest {
 protected:
  static MobaGameplayManager& Lanes() { return static_cast<MobaGameplayManager&>(**MatchMode::Singleton); }

  static std::vector<Ref<MinionEntity>> MinionsOf(int team) {
    std::vector<Ref<MinionEntity>> all = FindAll<MinionEntity>();
    std::erase_if(all, [=](const Ref<MinionEntity>& one) { return one->health->Team() != team; });
    return all;
  }
  static Ref<TowerEntity> Tower(int team, int lane, int index) {
    for (const Ref<TowerEntity>& one : FindAll<TowerEntity>())
      if (one->health->Team() == team && (lane < 0 ? one->isNexus : one->lane == lane && one->towerIndex == index))
        return one;
    return {};
  }
  static void Break(int team, int lane, int index) { Tower(team, lane, index)->health->NetHp = 0; }
};

TEST_F(LanesTest, AWaveOfFiveAndOneComesOnEachLaneEveryThirtySeconds) {
  Begin("lanes");
  Play(29.5);
  EXPECT_EQ(All([] { return FindAll<MinionEntity>().size(); }), Each(0ul));
  Play(4);
  const auto count = [] {
    std::map<std::tuple<int, int, bool>, int> waves;
    for (const Ref<MinionEntity>& one : FindAll<MinionEntity>())
      ++waves[{one->health->Team(), *one->NetLane, *one->NetIsRanged}];
    return waves;
  };
  std::map<std::tuple<int, int, bool>, int> expected;
  for (const int team : {0, 1})
    for (const int lane : {0, 1, 2}) expected[{team, lane, false}] = 5, expected[{team, lane, true}] = 1;
  EXPECT_EQ(All(count), Each(expected));
}

// Nobody helps: both sides meet in the middle, and the next master's minions go on from where they stand.
TEST_F(LanesTest, MinionsFightAndGoOnUnderTheNextMaster) {
  Begin("lanes");
  Play(38);
  const float before = bob([] { return MinionsOf(0).front()->object().Position().x; });
  ann.game.reset();
  Play(8);
  EXPECT_GT(bob([] { return MinionsOf(0).front()->object().Position().x; }), before + 5);
  Play(20);
  EXPECT_TRUE(bob([] { return std::ranges::any_of(FindAll<MinionEntity>(), &MinionEntity::IsDead); }) ||
              bob([] { return FindAll<MinionEntity>().size(); }) != 36);
}

TEST_F(LanesTest, TowersFallFromTheOutsideInAndTheNexusEndsIt) {
  Begin("lanes");
  const auto unlocked = [](int index) { return Lanes().IsTowerUnlocked(1, *Tower(1, 1, index)); };
  EXPECT_TRUE(ann([&] { return unlocked(0) && !unlocked(1) && !Lanes().IsTowerUnlocked(1, *Tower(1, -1, 0)); }));
  ann([] { Break(1, 1, 0); });
  Play(.2);
  EXPECT_EQ(All([&] { return unlocked(1); }), Each(true));
  EXPECT_FALSE(ann([] { return Lanes().IsTowerUnlocked(1, *Tower(1, -1, 0)); }));
  ann([] { Break(1, 1, 1); });
  Play(.2);
  EXPECT_EQ(All([] { return Lanes().IsTowerUnlocked(1, *Tower(1, -1, 0)); }), Each(true));
  EXPECT_EQ(All([] { return Hub().GetTeamScore(0); }), Each(2));
  ann([] { Break(1, -1, 0); });
  Play(.2);
  EXPECT_EQ(All([] { return Hub().end->winner; }), Each(0));
}

TEST_F(LanesTest, ATowerShootsWhoComesNear) {
  Begin("lanes");
  const Peer& foe = bob([] { return Own().TeamId(); }) == 1 ? bob : cid;
  const float before = foe([] {
    Own().characterControllerComponent->Teleport(Tower(0, 1, 0)->object().Position() + Vector3{3, 0, 0}, true);
    return Own().GetCurrentHP();
  });
  Play(4);
  EXPECT_LT(foe([] { return Own().GetCurrentHP(); }), before);
}
