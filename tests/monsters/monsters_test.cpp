#include "game_test.h"
#include "monster_entity.h"
#include "monster_pool.h"
#include "monster_templates.h"
#include "run_test.h"
#include "spawn_points.h"

class MonstersTest : public GameTest {
 protected:
  void SetUp() override {
    MakeMonsterTemplates();
    run = MakeRun();
    run->minDamage = 1;
    run->spawnPointsList = {GameObject::Create("corner", {20, 0, 0})->Add<SpawnPoints>()};
    GameObject::Create("monsters")->Add<MonsterPool>();
    hero = Appear(MakeEgg());
    Play(.1);
    hero->characterAttackComponent->StopAutoAttack();
  }

  Ref<MonsterEntity> Send(const QString& kind, Vector3 place) {
    run->SpawnMonster({{kind}}, 3, 4, place);
    Play(.06);
    return run->ActiveMonstersList.back()->Find<MonsterEntity>();
  }

  Ref<GameplayManager> run;
  Ref<CharacterEntity> hero;
};

TEST_F(MonstersTest, ItRunsToTheHeroAndBites) {
  const auto monster = Send("Sprout", {0, 0, 8});
  Play(2);
  EXPECT_EQ(hero->GetCurrentHP(), 100);
  Play(4);
  EXPECT_LT(FlatDistance(monster->object().Position(), hero->object().Position()), 1.5f);
  EXPECT_LT(hero->GetCurrentHP(), 97);
  EXPECT_GT(hero->GetCurrentHP(), 50);

  const float before = hero->GetCurrentHP();
  run->PauseGame();
  Play(3);
  EXPECT_EQ(hero->GetCurrentHP(), before);
  run->ResumeGame();
  hero->ApplyInvincible(9);
  Play(3);
  EXPECT_EQ(hero->GetCurrentHP(), before);
}

TEST_F(MonstersTest, ItPaysWhenItFallsAndIsUsedAgain) {
  const auto monster = Send("Ploom", {0, 0, 3});
  monster->Health()->ApplyDamageFromHit(hero->object(), 1, 12, false);
  EXPECT_EQ(monster->GetCurrentHP(), 8);
  EXPECT_EQ(run->GetMonstersKilled(), 0);
  monster->Health()->ApplyDamageFromHit(hero->object(), 2, 25, true);
  monster->Health()->ApplyDamageFromHit(hero->object(), 3, 25, true);
  EXPECT_EQ(run->GetMonstersKilled(), 1);
  EXPECT_FALSE(monster->Health()->CanBeHit());
  hero->characterStatsComponent->CurrentCollectRange = 9;
  Play(2);
  EXPECT_EQ(run->GetGainGold(), 3);
  EXPECT_EQ(hero->GetCurrentXP(), 4);
  EXPECT_TRUE(run->ActiveMonstersList.empty());

  EXPECT_EQ(Send("Ploom", {0, 0, 3}), monster);
  EXPECT_EQ(monster->GetCurrentHP(), 20);
}

TEST_F(MonstersTest, HeroesShootThemByThemselves) {
  hero->characterAttackComponent->ResumeAutoAttack();
  for (int i = 0; i < 5; ++i) Send("Sprout", {float(i), 0, 7});
  Play(6);
  EXPECT_EQ(run->GetMonstersKilled(), 5);
}

TEST_F(MonstersTest, HitsSlowStunPushAndBurnIt) {
  const auto monster = Send("Ploom", {0, 0, 9});
  const auto suffer = [&](const StatusEffect& effect) {
    monster->Health()->ApplyStatusFromHit(hero->object(), 1, effect, {}, "fire");
  };
  const auto way = [&](double seconds) {
    const Vector3 before = monster->object().Position();
    Play(seconds);
    return monster->object().Position().z - before.z;
  };
  Play(1.5);
  const float usual = way(.5);
  suffer({StatusEffectKind::Slow, 50, .8f});
  way(.3);  // it brakes
  EXPECT_NEAR(way(.5), usual / 2, .1f);
  suffer({StatusEffectKind::Stun, 0, .5f});
  way(.2);
  EXPECT_NEAR(way(.3), 0, .05f);
  Play(.2);
  suffer({StatusEffectKind::Knockback, 2, .2f, 1});
  suffer({StatusEffectKind::Knockback, 2, .2f, 1});  // too soon
  EXPECT_NEAR(way(.2), 2, .3f);
  suffer({StatusEffectKind::Dot, 10, 1.5f});
  Play(.6);
  EXPECT_EQ(monster->GetCurrentHP(), 20 - 3 - 3);
  suffer({StatusEffectKind::Dot, 1000, 1});
  Play(2);
  EXPECT_EQ(monster->GetCurrentHP(), 1);
}

TEST_F(MonstersTest, ACrowdClosesInAndKeepsApart) {
  hero->ApplyInvincible(99);
  for (int i = 0; i < 200; ++i)
    run->SpawnMonster({{"Sprout"}}, 0, 0, Vector3{i % 2 ? 9.f : -9.f, 0, -9 + float(i / 2) * .18f});
  Play(15);
  std::vector<Vector3> places;
  for (const auto& one : run->ActiveMonstersList) places.push_back(one->Position());
  ASSERT_EQ(places.size(), 200u);
  int tight = 0;
  for (std::size_t i = 0; i < places.size(); ++i) {
    EXPECT_LT(FlatLength(places[i]), 7) << "it hasn't come";
    for (std::size_t j = 0; j < i; ++j) tight += FlatDistance(places[i], places[j]) < .4f;
  }
  EXPECT_LT(tight, 20);
}

TEST_F(MonstersTest, TheBossIsTheOneOfTheRun) {
  run->winCondition = WinCondition::KillBoss;
  run->bossPrefab = {{"RotKing"}};
  hero->ApplyInvincible(99);
  run->HandleWinCondition();
  Play(1);
  const auto boss = run->ActiveMonstersList.at(0)->Find<MonsterEntity>();
  EXPECT_TRUE(boss->IsFinalBoss());
  Play(6);
  EXPECT_TRUE(run->GameRunning());
  for (int phases = boss->BossPhaseCount(); phases >= 0; --phases) {
    boss->Health()->ApplyDamageRequest(1e5f, false);
    Play(3);
  }
  EXPECT_TRUE(run->IsMatchFinished());
}
