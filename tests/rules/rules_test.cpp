#include <gtest/gtest.h>

#include <cmath>

#include "avatar_damage.h"
#include "loading_run.h"
#include "rarity_rules.h"

TEST(AvatarDamageTest, DefenceHelpsButNeverWholly) {
  const struct {
    float raw, resistance, minimum, taken;
  } cases[] = {{20, 0, 0, 20},  {20, 100, 0, 10}, {20, 300, 0, 5}, {20, 1000, 0, 5}, {20, 1000, 8, 8},
               {6, 1000, 8, 6}, {0, 0, 8, 0},     {-5, 0, 8, 0},   {20, -50, 0, 20}, {NAN, 0, 8, 0}};
  for (const auto& c : cases)
    EXPECT_FLOAT_EQ(AvatarDamage::Taken(c.raw, c.resistance, c.minimum), c.taken) << c.raw;
}

TEST(RarityRulesTest, GrowWithLevelsUpToAHundred) {
  EXPECT_EQ(RarityRules::Damage(PieceRarity::Epico, 0), 25);
  EXPECT_EQ(RarityRules::Damage(PieceRarity::Comun, 250), 158.5f);
  EXPECT_EQ(RarityRules::StatMultiplier(51), 1.5f);
  EXPECT_EQ(RarityRules::StatMultiplier(-3), 1);
}

TEST(LoadingRunTest, TheBarTakesItsTimeAndNoBlowComesTwiceInARow) {
  EXPECT_EQ(LoadingRun::ShownProgress(1, 2.5f), .5f);
  EXPECT_EQ(LoadingRun::ShownProgress(.3f, 10), .3f);
  EXPECT_EQ(LoadingRun::SecondsLeft(3, 4), 4);
  EXPECT_EQ(LoadingRun::Follow(.8f, .5f, .1f), .8f);
  EXPECT_FLOAT_EQ(LoadingRun::Follow(.2f, .5f, .1f), .3f);
  EXPECT_EQ(LoadingRun::Follow(.2f, .5f, -1), .2f);
  const struct {
    int last, count;
    float roll;
    int next;
  } cases[] = {{1, 3, .6f, 2}, {1, 3, .2f, 0}, {2, 3, 1, 1}, {-1, 3, 1, 2}, {0, 1, .5f, 0}};
  for (const auto& one : cases) EXPECT_EQ(LoadingRun::NextAttack(one.last, one.count, one.roll), one.next);
}
