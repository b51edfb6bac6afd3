#include "craft_stat_scaling.h"

#include <gtest/gtest.h>

TEST(CraftStatScalingTest, ComparesWithTheTierThatTheItemWasMadeFor) {
  InventoryItem hat;
  hat.rarity = Rarity::Epic;
  EXPECT_EQ(CraftStatScaling::MultiplierOf("", hat), 1);
  EXPECT_EQ(CraftStatScaling::MultiplierOf("epic", hat), 1);
  EXPECT_FLOAT_EQ(CraftStatScaling::MultiplierOf("LEGENDARY", hat), 1.8f / 1.5f);
}
