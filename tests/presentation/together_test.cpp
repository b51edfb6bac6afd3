#include "boss_display.h"
#include "character_stats_component.h"
#include "end_game_view.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "gameplay_sync.h"
#include "monster_entity.h"
#include "revive_menu_view.h"
#include "run_owner.h"
#include "run_scene.h"
#include "start_panel.h"
#include "two_players_test.h"
#include "ui_gameplay.h"

// Both have pressed "Together" on the start panel.
class TogetherTest : public TwoPlayersTest {
 protected:
  TogetherTest() {
    for (Game& game : games) {
      const Playing playing(game);
      AddScenes();
      OpenHome();
    }
    Play(.2);
    for (Game& game : games) {
      In(game, [] { FindAll<StartPanel>().at(0)->PlayTogether(); });
      Play(1);
    }
  }

  static GameplayManager& Run(Game& game) {
    return In(game, []() -> GameplayManager& { return **GameplayManager::Singleton; });
  }
};

TEST_F(TogetherTest, BothPlayTheSameRun) {
  for (Game& game : games) {
    In(game, [&] {
      EXPECT_EQ(FindAll<CharacterEntity>().size(), 2u);
      Run(game).character->ApplyInvincible(1e6f);
      Run(game).character->characterStatsComponent->CurrentCollectRange = 20;
    });
  }
  In(games[0], [&] {
    for (int i = 0; i < 8; ++i) Run(games[0]).SpawnMonster({{"Sprout"}}, 1, 1, Vector3{3, 0, float(i) - 4});
    Run(games[0]).IncrementGainXP(Run(games[0]).character->characterStatsComponent->GetXPToNextLevel());
  });
  Play(20);
  GameplayManager &first = Run(games[0]), &second = Run(games[1]);
  EXPECT_GT(first.GetMonstersKilled(), 5);
  EXPECT_NEAR(second.GetMonstersKilled(), first.GetMonstersKilled(), 1);
  EXPECT_NEAR(second.GetGainGold(), first.GetGainGold(), 1);
  EXPECT_NEAR(second.GetTimeRemaining(), first.GetTimeRemaining(), 1);
  EXPECT_NEAR(double(second.ActiveMonstersList.size()), double(first.ActiveMonstersList.size()), 2);
  for (Game& game : games) {
    EXPECT_GT(Run(game).character->GetCurrentLevel(), 1);
    EXPECT_FALSE(game.IsPaused()) << "nobody waits for a choice";
    In(game, [] { EXPECT_GT(FindAll<UIGameplay>().at(0)->upgradePoints, 0); });
  }
}

TEST_F(TogetherTest, OneFallsAndComesBackTwoLose) {
  const auto kill = [&](Game& game) {
    In(game, [&] { Run(game).character->ReceiveDamage(1e6f); });
    Play(.5);
  };
  const auto isUp = [&](Game& game, Game& seenBy) {
    const std::uint32_t id = In(game, [&] { return Run(game).character->object().Find<NetworkObject>()->id; });
    return In(seenBy, [&] { return !networkObjects->Find(id)->object().Find<CharacterEntity>()->IsDead(); });
  };
  In(games[0], [&] { Run(games[0]).character->ApplyInvincible(25); });
  kill(games[1]);
  for (Game& game : games) {
    EXPECT_FALSE(isUp(games[1], game));
    EXPECT_TRUE(Run(game).GameRunning());
  }
  EXPECT_EQ(In(games[1], [] { return FindAll<ReviveMenuView>().at(0)->remaining; }), 20);
  Play(20);
  for (Game& game : games) EXPECT_TRUE(isUp(games[1], game));
  Play(5);
  kill(games[1]);
  kill(games[0]);
  Play(2);
  for (Game& game : games) {
    EXPECT_TRUE(Run(game).IsMatchFinished());
    In(game, [] { EXPECT_EQ(FindAll<EndGameView>().size(), 1u); });
  }
}

TEST_F(TogetherTest, WhoStaysTakesTheRunOver) {
  In(games[1], [&] { Run(games[1]).character->ApplyInvincible(1e6f); });
  Play(7);
  const int left = Run(games[1]).GetTimeRemaining();
  In(games[0], [] { runner->Leave(); });
  Play(1);
  In(games[1], [&] {
    EXPECT_EQ(FindAll<CharacterEntity>().size(), 1u);
    Run(games[1]).character->characterAttackComponent->StopAutoAttack();
  });
  const std::size_t before = Run(games[1]).ActiveMonstersList.size();
  Play(6);
  EXPECT_GT(Run(games[1]).ActiveMonstersList.size(), before + 4) << "the wave goes on";
  EXPECT_NEAR(Run(games[1]).GetTimeRemaining(), left - 7, 1);
}

TEST_F(TogetherTest, TheOtherPlayerHearsOfTheBoss) {
  In(games[0], [&] { Run(games[0]).SpawnMonster({{"RotKing"}}, 0, 0); });
  Play(1);
  const auto display = In(games[1], [] { return FindAll<BossDisplay>().at(0); });
  EXPECT_EQ(display->banner, "FINAL BOSS");
  EXPECT_TRUE(display->finalBossEntity);
}

TEST_F(TogetherTest, ABossWhoFallsAsTheLeaderLeavesStaysBeaten) {
  for (Game& game : games) In(game, [&] { Run(game).character->ApplyInvincible(1e6f); });
  In(games[0], [&] { Run(games[0]).ActivateWorldBoss(); });
  Play(1.5);
  const auto all = In(games[0], [] { return FindAll<MonsterEntity>(); });
  const auto boss = std::ranges::find_if(all, [](const auto& monster) { return monster->IsFinalBoss(); });
  ASSERT_NE(boss, all.end());
  for (int blow = 0; blow < 100 && (*boss)->IsActiveMonster(); ++blow) {
    Play(.2);
    In(games[0], [&] { (*boss)->ApplyDamage(1e9f, false); });
  }
  ASSERT_FALSE(Run(games[1]).IsMatchFinished());
  In(games[0], [] { runner->Leave(); });
  Play(8);
  EXPECT_EQ(Run(games[1]).GetGainGold(), Run(games[0]).GetGainGold()) << "with the price on his head";
  In(games[1], [] { EXPECT_TRUE(FindAll<EndGameView>().at(0)->won); });
}

TEST_F(TogetherTest, WhoComesDuringTheLastFightSeesNoTimeLeftAndTheBossBar) {
  In(games[1], [] { runOwner->ReturnToMainMenu(); });
  In(games[0], [&] {
    Run(games[0]).character->ApplyInvincible(1e6f);
    Run(games[0]).SetTimeRemaining(1);
  });
  Play(5);
  In(games[1], [] { FindAll<StartPanel>().at(0)->PlayTogether(); });
  Play(2);
  EXPECT_EQ(Run(games[1]).GetTimeRemaining(), 0);
  In(games[1], [] { EXPECT_TRUE(FindAll<BossDisplay>().at(0)->hasBar); });
}
