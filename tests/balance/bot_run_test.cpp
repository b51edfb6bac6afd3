#include "bot_run.h"

#include <gtest/gtest.h>

#include "report.h"

namespace {

constexpr float minute = 60;  // s

}  // namespace

TEST(Bot, PlaysTheFirstMinuteOfEachMapWithoutAFault) {
  for (const auto& [map, hero] : {std::pair{"SunnyFurrows", "Knight"}, {"MoonlitOrchard", "Engineer"}}) {
    SCOPED_TRACE(map);
    const RunRecord run = PlayRun({.map = map, .hero = hero, .seed = 1, .patience = minute});
    EXPECT_EQ(run.faults.join('\n').toStdString(), "");
    EXPECT_NEAR(run.seconds, minute, 1);
    EXPECT_TRUE(run.falls.isEmpty());
    EXPECT_GE(run.cards.size(), 2);
    EXPECT_GE(run.dealt.size(), 2);  // his attack, and a skill or a perk
    EXPECT_FALSE(run.dealt.contains(""));
  }
}

TEST(Bot, TheSameSeedGivesTheSameRun) {
  RunOrder order{.map = "SunnyFurrows", .hero = "Archer", .seed = 7, .patience = minute / 2};
  const RunRecord first = PlayRun(order);
  EXPECT_TRUE(PlayRun(order) == first);
  ++order.seed;
  EXPECT_NE(PlayRun(order).dealt, first.dealt);
}

TEST(Report, CreditsACardOnlyWithTheRunsThatTookItEarly) {
  RunRecord early, late;
  early.cards = {"Oats"};
  late.cards = QStringList(20, "Hay") << "Oats";
  late.won = late.isOver = true;
  const QString text = Report({early, late}).simplified();
  EXPECT_TRUE(text.contains("Oats 1 0% 2 50%")) << text.toStdString();
  EXPECT_TRUE(text.contains("no end, in 1 runs"));
}
