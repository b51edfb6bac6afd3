#include "damage_popup.h"

#include "game_test.h"
#include "views.h"

class DamagePopupTest : public GameTest {
 protected:
  static std::vector<Sprite> Seen() {
    Picture picture;
    TakePicture(picture, {.height = 20});
    return picture.onTop;
  }
};

TEST_F(DamagePopupTest, ANumberJumpsUpAndIsGone) {
  DamagePopup::Show(25, {}, false);
  EXPECT_EQ(Seen().size(), 0u) << "without a camera nobody sees it";
  GameObject::Create("camera")->Add<CameraView>();
  DamagePopup::Show(25, {}, false);
  Play(.3);
  const auto usual = Seen();
  ASSERT_EQ(usual.size(), 3u);  // - 2 5
  Play(.4);
  EXPECT_GT(Seen().front().at.y, usual.front().at.y);
  Play(.2);
  EXPECT_EQ(Seen().size(), 0u);
  DamagePopup::Show(25, {}, true);
  Play(.3);
  EXPECT_NEAR(Seen().front().height, usual.front().height * 1.3f, .001f);
  EXPECT_NE(Seen().front().colour, usual.front().colour);
}
