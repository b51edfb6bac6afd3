#include <gtest/gtest.h>

#include <cmath>

#include "avatar_damage.h"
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
