#include "edge_signs.h"

#include "base_test.h"
#include "views.h"

class EdgeSignsTest : public BaseTest {
 protected:
  void SetUp() override {
    BaseTest::SetUp();
    GameObject::Create("camera")->Add<CameraView>();
    cycle->CallNight();
    Play(.1);
  }

  int Attackers() const {
    int count = 0;
    for (const EdgeSign& sign : SignsOfNight()) count += sign.count;
    return count;
  }
};

TEST_F(EdgeSignsTest, TheLastOnesAreShownHoweverFewTheyAre) {
  for (const Vector3 place : {Vector3{25, 0, 25}, {25, 0, -25}, {-25, 0, 25}}) Send(PlainMonster(), place);
  Play(.1);
  EXPECT_EQ(Attackers(), 3);
  for (int i = 0; i < 4; ++i) Send(PlainMonster(), {0, 0, 2.f * float(i)});  // whom one sees
  Play(.1);
  EXPECT_EQ(Attackers(), 0) << "there is enough to do";
}

TEST_F(EdgeSignsTest, WhatIsInTroubleOutOfSightComesFirst) {
  const auto tower = Put("lanzahuevos", {25, 0}), whole = Put("lanzahuevos", {-25, 0}),
             wall = Put("barricada", {0, 25});
  Play(.1);
  for (const auto& one : {tower, wall}) one->ReceiveDamage(.6f * one->Health().Max(), {});
  whole->ReceiveDamage(1, {});
  for (int i = 0; i < 4; ++i) Send(PlainMonster(), {25, 0, 2.f * float(i)});
  Play(.1);
  const QList<EdgeSign> signs = SignsOfNight();
  ASSERT_EQ(signs.size(), 2);
  EXPECT_EQ(signs[0].number, tower->object().number);
  EXPECT_FALSE(signs[1].isTrouble);
  EXPECT_GT(std::abs(signs[1].y - signs[0].y), .1f) << "one would hide the other";
}

TEST_F(EdgeSignsTest, NoneLiesOnWhatIsToldAtTheTop) {
  const float aspect = CameraView::Named()->Seen().aspect;
  for (const float x : {-4.f, 0.f, 4.f}) {
    const auto monster = Send(PlainMonster(), {x, 0, 28});
    Play(.1);
    ASSERT_EQ(SignsOfNight().size(), 1) << x;
    EXPECT_GT(std::abs(SignsOfNight().first().x - .5f) * aspect, .3f) << x;
    EXPECT_GT(SignsOfNight().first().y, .29f) << x << ": it would hide a heart";
    monster->ApplyDamage(1e9f, false);
    Play(3);
  }
}
