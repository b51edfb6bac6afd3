// Real events in a window that no display needs to show.
#include <QQuickAsyncImageProvider>
#include <QResource>
#include <QStyleHints>
#include <QTest>
#include <QVariantAnimation>
#include <algorithm>

#include "game_window.h"
#include "offscreen_test.h"

// Qt keeps pictures to the end.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libQt6Core\nleak:libQt6Gui\nleak:libQt6Quick\n";
}

constexpr int longestWait = 60'000;  // ms: the machine may be very busy

class Doors : public Screen {
  Q_OBJECT
  SHOWN(int, opened)
  SHOWN(bool, isWriting)

 public:
  Q_INVOKABLE void Knock() {
    Do([&] { ++opened; });
  }
};

class Wall : public Screen {
  Q_OBJECT
};

class Market : public Screen {
  Q_OBJECT
  SHOWN(bool, isSheetOpen)
  SHOWN(bool, comesUnasked)

 public:
  int bought = 0, tiles = 0, signs = 0;
  QStringList wanted;

  Q_INVOKABLE void Buy() { ++bought; }
  Q_INVOKABLE void Want(const QString& currency, int missing) { wanted << currency + QString::number(missing); }
  Q_INVOKABLE void Build() { ++tiles; }
  Q_INVOKABLE void Sign() { ++signs; }
  Q_INVOKABLE void CloseSheet() { isSheetOpen = false; }
};

struct Thing {
  Q_GADGET
  Q_PROPERTY(int id MEMBER id)
 public:
  int id = 0;
  bool operator==(const Thing&) const = default;
};

class Shelf : public Screen {
  Q_OBJECT
  SHOWN(int, chosen)
  ROWS(Thing, things, id)
};

// Draws red pictures, but only when it is told to.
class SlowPainter : public QQuickAsyncImageProvider {
 public:
  QQuickImageResponse* requestImageResponse(const QString&, const QSize& size) override {
    class Red : public QQuickImageResponse {
     public:
      explicit Red(QSize size) : image(size, QImage::Format_RGB32) { image.fill(Qt::red); }
      QQuickTextureFactory* textureFactory() const override {
        return QQuickTextureFactory::textureFactoryForImage(image);
      }

     private:
      QImage image;
    };
    const std::lock_guard inside(door);
    return wanted.emplace_back(new Red(size));
  }
  int Finish() {
    const std::lock_guard inside(door);
    for (QQuickImageResponse* one : wanted)  // by the thread that has asked: it may only be about to listen
      QMetaObject::invokeMethod(one, &QQuickImageResponse::finished, Qt::QueuedConnection);
    return int(std::exchange(wanted, {}).size());
  }

 private:
  std::mutex door;
  std::vector<QQuickImageResponse*> wanted;
};

class WindowTest : public OffscreenTest {
 protected:
  static void SetUpTestSuite() {
    OffscreenTest::SetUpTestSuite();
    QResource::registerResource(QCoreApplication::applicationDirPath() + "/pictures.rcc");
  }

  void SetUp() override {
    window.resize(400, 300);
    window.show();
    window.requestActivate();
    Step();
  }
  void Step() {
    window.Frame(.02);
    QCoreApplication::processEvents();
  }
  void Click(QPoint place) {
    QTest::mouseClick(&window, Qt::LeftButton, {}, place);
    Step();
  }
  std::unique_ptr<QQuickItem> Made(const QByteArray& look) {
    QQmlComponent component(&window.engine);
    component.setData("import Kit; " + look, {});
    std::unique_ptr<QQuickItem> item(qobject_cast<QQuickItem*>(component.create()));
    item->setParentItem(window.contentItem());
    return item;
  }
  QQuickItem* Item(const QString& name) {
    for (const QQuickItem* screen : window.contentItem()->childItems()) {
      if (QQuickItem* found = screen->findChild<QQuickItem*>(name)) return found;
    }
    return nullptr;
  }

  GameWindow window{game};
};

TEST_F(WindowTest, AScreenIsDrawnUsedAndClosed) {
  const auto doors = Open<Doors>();
  Step();
  Click({50, 50});
  EXPECT_EQ(doors->opened, 1);
  EXPECT_EQ(Item("count")->property("text"), "1");
  doors->object().SetActive(false);
  Step();
  Click({50, 50});
  EXPECT_EQ(doors->opened, 1) << "a hidden one can't be touched";
  doors->object().SetActive(true);
  Step();
  Click({150, 50});
  EXPECT_FALSE(doors);
  EXPECT_FALSE(Item("count"));
  Open<Doors>();
  Step();
  EXPECT_TRUE(Item("count"));
  game.world.ChangeSceneTo([] {});
  Step();
  EXPECT_FALSE(Item("count"));
}

TEST_F(WindowTest, WhatMovesAfterAStillTimeBeginsAtItsBeginning) {
  for (int frame = 0; frame < 100; ++frame) Step();
  QVariantAnimation motion;
  motion.setStartValue(0.);
  motion.setEndValue(1.);
  motion.setDuration(1000);
  motion.start();
  QCoreApplication::processEvents();
  for (int frame = 0; frame < 20; ++frame) Step();
  EXPECT_NEAR(motion.currentValue().toDouble(), .4, .1);
}

TEST_F(WindowTest, HiddenItDrawsNothingAndTheGameGoesOn) {
  const Ref<Doors> doors = Open<Doors>();
  int pictures = 0;
  QObject::connect(&window, &QQuickWindow::frameSwapped, &*doors, [&] { ++pictures; });
  const auto knockAndWait = [&] {
    doors->Knock();
    Step();
    window.update();
    return QTest::qWaitFor([&] { return pictures > 0; }, window.isVisible() ? longestWait : 200);
  };
  window.hide();
  const double before = game.time.now;
  EXPECT_FALSE(knockAndWait());
  EXPECT_GT(game.time.now, before);
  window.show();
  EXPECT_TRUE(knockAndWait());
  QObject::disconnect(&window, nullptr, &*doors, nullptr);
}

TEST_F(WindowTest, WrongLooksAreToldAndTheGameGoesOn) {
  class Nowhere : public Screen {};
  const auto doors = Open<Doors>();
  Step();
  const auto nowhere = GameObject::Create("nowhere")->Add<Nowhere>();
  Step();
  ASSERT_EQ(game.log.lines.size(), 1u);
  game.log.lines.clear();
  Click({50, 50});
  EXPECT_EQ(doors->opened, 1);
}

TEST_F(WindowTest, FingersBelongToWhatTheyPressed) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  Open<Doors>();
  Step();
  QTest::touchEvent(&window, glass.get()).press(0, {250, 50}).press(1, {50, 250});
  EXPECT_TRUE(input->sticks["walk"].pressed);
  const auto onWorld = [] {
    return std::ranges::find_if(input->pointers,
                                [](const auto& one) { return one.second.held && !one.second.overInterface; });
  };
  ASSERT_NE(onWorld(), input->pointers.end());
  EXPECT_EQ(onWorld()->second.position, QPointF(50, 250));
  Step();
  QTest::touchEvent(&window, glass.get()).move(0, {350, 250}).move(1, {50, 240});
  Step();
  EXPECT_NEAR(input->sticks["walk"].way.x(), std::sqrt(1 / 5.), 1e-3);
  EXPECT_NEAR(input->sticks["walk"].way.y(), -std::sqrt(4 / 5.), 1e-3);
  EXPECT_EQ(onWorld()->second.position, QPointF(50, 240));
  EXPECT_FALSE(onWorld()->second.pressed);
  QTest::touchEvent(&window, glass.get()).release(0, {350, 250}).release(1, {50, 250});
  EXPECT_EQ(input->sticks["walk"].way, QVector2D());
  EXPECT_TRUE(input->sticks["walk"].released);
  Step();
  EXPECT_EQ(onWorld(), input->pointers.end());
}

TEST_F(WindowTest, AFingerThatLandsWhileAnotherLiftsIsHeard) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  const auto doors = Open<Doors>();
  Step();
  QTest::touchEvent(&window, glass.get()).press(0, {50, 250});
  QTest::touchEvent(&window, glass.get()).release(0, {50, 250}).press(1, {250, 50});
  EXPECT_TRUE(input->sticks["walk"].held);
  QTest::touchEvent(&window, glass.get()).release(1, {250, 50}).press(2, {50, 50});
  EXPECT_TRUE(input->sticks["walk"].released);
  QTest::touchEvent(&window, glass.get()).release(2, {50, 50});
  EXPECT_EQ(doors->opened, 1);
}

TEST_F(WindowTest, WhatIsHeldWhenTheFocusGoesIsLostAndNotReleased) {
  Open<Doors>();
  Step();
  QTest::keyPress(&window, Qt::Key_W);
  QTest::mousePress(&window, Qt::LeftButton, {}, {280, 50});
  ASSERT_TRUE(input->keys.Held(Qt::Key_W) && input->buttons.Held(Qt::LeftButton) && input->sticks["walk"].held);
  QFocusEvent away(QEvent::FocusOut);
  QCoreApplication::sendEvent(&window, &away);
  EXPECT_FALSE(input->keys.Held(Qt::Key_W) || input->keys.Released(Qt::Key_W));
  EXPECT_FALSE(input->buttons.Held(Qt::LeftButton) || input->buttons.Released(Qt::LeftButton));
  EXPECT_FALSE(input->sticks["walk"].held || input->sticks["walk"].released);
  QTest::mouseMove(&window, {290, 50});
  EXPECT_FALSE(input->sticks["walk"].held);
  QTest::mouseRelease(&window, Qt::LeftButton, {}, {290, 50});
}

TEST_F(WindowTest, AMaximizedWindowIsSoAgainWhenItNoLongerFillsTheScreen) {
  window.showMaximized();
  QTest::keyClick(&window, Qt::Key_F11);
  EXPECT_EQ(window.visibility(), QWindow::FullScreen);
  QTest::keyClick(&window, Qt::Key_F11);
  EXPECT_EQ(window.visibility(), QWindow::Maximized);
}

TEST_F(WindowTest, TheWheelTurnsForAFrameAndNotOverControls) {
  Open<Doors>();
  Step();
  const auto turn = [&](QPointF place) {
    QWheelEvent event(place, place, {}, {0, 240}, Qt::NoButton, {}, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(&window, &event);
    return input->wheel;
  };
  EXPECT_EQ(turn({280, 50}), 0);
  EXPECT_EQ(turn({50, 250}), 2);
  Step();
  EXPECT_EQ(input->wheel, 0);
}

TEST_F(WindowTest, KeysHoldForAFrameAndNotWhileWriting) {
  const auto doors = Open<Doors>();
  Step();
  QTest::keyClick(&window, Qt::Key_W);
  EXPECT_TRUE(input->keys.Pressed(Qt::Key_W));
  EXPECT_TRUE(input->keys.Released(Qt::Key_W));
  EXPECT_FALSE(input->keys.Held(Qt::Key_W));
  Step();
  EXPECT_FALSE(input->keys.Pressed(Qt::Key_W));
  doors->isWriting = true;
  Step();
  QTest::keyClick(&window, Qt::Key_W);
  EXPECT_FALSE(input->keys.Pressed(Qt::Key_W));
}

TEST_F(WindowTest, AKeyThatIsLetGoUnderShiftIsNoLongerHeld) {
  const auto tell = [&](QEvent::Type type, Qt::Key key) {
    QKeyEvent event(type, key, Qt::NoModifier, 10, 0, 0);
    QCoreApplication::sendEvent(&window, &event);
  };
  tell(QEvent::KeyPress, Qt::Key_1);
  tell(QEvent::KeyRelease, Qt::Key_Exclam);
  EXPECT_FALSE(input->keys.Held(Qt::Key_1));
}

TEST_F(WindowTest, TheLastDeviceSaysWhetherKeysAreUsed) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  const auto tap = [&] {
    QTest::touchEvent(&window, glass.get()).press(0, {50, 50});
    QTest::touchEvent(&window, glass.get()).release(0, {50, 50});
  };
  Open<Doors>();
  Step();
  tap();
  EXPECT_FALSE(input->UsesKeys()) << "the click that Qt makes of a tap doesn't count";
  QTest::keyClick(&window, Qt::Key_W);
  EXPECT_TRUE(input->UsesKeys());
  tap();
  Click({50, 250});
  EXPECT_TRUE(input->UsesKeys());
}

TEST_F(WindowTest, APhonesWayBackIsEscapeAndNoKeyboard) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  Open<Doors>();
  QTest::touchEvent(&window, glass.get()).press(0, {50, 50});
  QTest::touchEvent(&window, glass.get()).release(0, {50, 50});
  Step();
  QTest::keyClick(&window, Qt::Key_Back);
  EXPECT_TRUE(input->keys.Pressed(Qt::Key_Escape));
  EXPECT_FALSE(input->UsesKeys());
}

TEST_F(WindowTest, NothingMovesAwayUnderAFingerThatPressesIt) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  const auto doors = Open<Doors>();
  Step();
  QTest::keyClick(&window, Qt::Key_W);
  QTest::touchEvent(&window, glass.get()).press(0, {50, 50});
  Step();
  EXPECT_TRUE(input->UsesKeys()) << "the screens would be laid out anew";
  QTest::touchEvent(&window, glass.get()).release(0, {50, 50});
  Step();
  EXPECT_FALSE(input->UsesKeys());
  EXPECT_EQ(doors->opened, 1);
}

TEST_F(WindowTest, AStickThatIsHiddenUnderTheThumbIsNotReleased) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  Open<Doors>();
  Step();
  QTest::touchEvent(&window, glass.get()).press(0, {280, 50});
  Step();
  Item("stick")->setVisible(false);
  EXPECT_FALSE(input->sticks["walk"].held);
  EXPECT_FALSE(input->sticks["walk"].released);
  QTest::touchEvent(&window, glass.get()).release(0, {280, 50});
}

TEST_F(WindowTest, AStickWhoseScreenClosesUnderTheThumbSteersNoMore) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  const auto doors = Open<Doors>();
  Step();
  QTest::touchEvent(&window, glass.get()).press(0, {280, 50});
  Step();
  ASSERT_TRUE(input->sticks["walk"].held);
  Destroy(doors->object());
  Step();
  EXPECT_FALSE(input->sticks["walk"].held);
  QTest::touchEvent(&window, glass.get()).release(0, {280, 50});
}

TEST_F(WindowTest, WhatIsTooDearIsNotBoughtButAskedFor) {
  const Ref<Market> market = Open<Market>();
  Step();
  constexpr QPoint price{60, 15};
  Click(price);
  EXPECT_EQ(market->bought, 1);
  EXPECT_TRUE(market->wanted.isEmpty());
  Click(price);  // 40 are left, and it costs 60
  EXPECT_EQ(market->bought, 1);
  EXPECT_EQ(market->wanted, QStringList{"gold20"});
}

TEST_F(WindowTest, ALongGridBuildsOnlyWhatIsSeen) {
  const Ref<Market> market = Open<Market>();
  Step();
  EXPECT_GE(market->tiles, 16);
  EXPECT_LE(market->tiles, 32) << "of 300";
}

TEST_F(WindowTest, ATileWhoseRowHasGoneAsksForItNoMore) {
  window.resize(1280, 720);
  const auto shelf = Open<Shelf>();
  const auto fill = [&](int first, int count) {
    QList<Thing> things;
    for (int id = first; id < first + count; ++id) things << Thing{id};
    shelf->things = things;
  };
  fill(1, 100);
  Step();
  for (const char* name : {"grid", "list"}) {
    auto* const view = Item(name)->property("view").value<QQuickItem*>();
    for (int y = 0; y < 1200; y += 200) {
      view->setProperty("contentY", y);
      Step();
    }
  }
  for (int first : {2, 30, 90}) {
    fill(first, 30 - first / 5);
    shelf->chosen = first;
    Step();
    shelf->chosen = 0;
    Step();
    EXPECT_TRUE(game.log.lines.empty()) << first;
    game.log.lines.clear();
  }
}

TEST_F(WindowTest, ASheetCoversAllElseUntilItIsClosed) {
  const Ref<Market> market = Open<Market>();
  Step();
  market->isSheetOpen = true;
  for (int frame = 0; frame < 40; ++frame) Step();
  Click({60, 15});
  EXPECT_EQ(market->bought, 0);
  EXPECT_FALSE(market->isSheetOpen);
  for (int frame = 0; frame < 40; ++frame) Step();
  Click({60, 15});
  EXPECT_EQ(market->bought, 1);
}

TEST_F(WindowTest, APortraitStaysUntilItIsDrawnInItsNextSize) {
  auto* const painter = new SlowPainter;
  window.engine.addImageProvider("figures", painter);
  const auto finishesOne = [&] {
    return QTest::qWaitFor([&] { return painter->Finish() == 1; }, longestWait) &&
           QTest::qWaitFor([&] { return window.HasAllPictures(); }, longestWait);
  };
  const auto isSeen = [&] { return window.grabWindow().pixelColor(50, 50) == QColor(Qt::red); };
  Open<Wall>();
  Step();
  EXPECT_FALSE(window.HasAllPictures());
  EXPECT_FALSE(isSeen());
  ASSERT_TRUE(finishesOne());
  EXPECT_TRUE(isSeen());
  window.resize(800, 600);
  Step();
  EXPECT_FALSE(window.HasAllPictures());
  EXPECT_TRUE(isSeen());
  ASSERT_TRUE(finishesOne());
  EXPECT_TRUE(isSeen());
  EXPECT_EQ(painter->Finish(), 0) << "none is drawn twice";
}

TEST_F(WindowTest, APictureIsLoadedOnceAndOnlyWhenItHasAPlace) {
  auto* const painter = new SlowPainter;
  window.engine.addImageProvider("figures", painter);
  const auto picture = Made("Picture { name: 'figures/Knight'; size: 0 }");
  Step();
  EXPECT_TRUE(window.HasAllPictures());
  picture->setProperty("size", 50);
  EXPECT_TRUE(QTest::qWaitFor([&] { return painter->Finish() == 1; }, longestWait));
  EXPECT_TRUE(QTest::qWaitFor([&] { return window.HasAllPictures(); }, longestWait));
  EXPECT_EQ(painter->Finish(), 0);
}

TEST_F(WindowTest, ALongTextEndsWithItsLastLine) {
  const auto heightOf = [&](const QByteArray& text) {
    return Made("GameText { width: 120; wrap: true; mostLines: 2; text: '" + text + "' }")->implicitHeight();
  };
  EXPECT_GT(heightOf("Let me in"), 0);
  EXPECT_GT(heightOf("Let me in\\nsoon"), heightOf("Let me in"));
  EXPECT_EQ(heightOf(QByteArray("Let me in ").repeated(50)), heightOf("Let me in\\nsoon"));
  for (int width = 100; width < 250; ++width) {
    const auto cut = Made("LineText { width: " + QByteArray::number(width) +
                          "; wrap: true; mostLines: 1; text: 'Expires in 1d 23h  ·  Old Shellback' }");
    EXPECT_LT(cut->implicitHeight(), 30) << width;
  }
}

TEST_F(WindowTest, SmallButtonsAreFeltALittleBesideThem) {
  const auto feels = [&](const QByteArray& size, QPointF place) {
    return Made("Pressable { width: " + size + "; height: " + size + " }")->contains(place);
  };
  EXPECT_TRUE(feels("40", {-6, 46}));
  EXPECT_FALSE(feels("40", {-12, 20}));
  EXPECT_FALSE(feels("120", {-2, 20}));
}

#include "window_test.moc"

TEST_F(WindowTest, KeysReachEveryButtonAndScrollToIt) {
  window.resize(1280, 720);
  const auto market = Open<Market>();
  Step();
  const auto press = [&](Qt::Key key, int times = 1) {
    while (times-- > 0) QTest::keyClick(&window, key);
    Step();
  };
  press(Qt::Key_Return);  // nothing is chosen: the gold button
  EXPECT_EQ(market->bought, 1);
  press(Qt::Key_Down, 12);
  const QQuickItem* const list = Item("grid")->property("view").value<QQuickItem*>();
  EXPECT_GT(list->property("contentY").toDouble(), 500);
  press(Qt::Key_Up, 20);
  press(Qt::Key_Return);  // it's too dear by now
  EXPECT_EQ(market->bought, 1);
  EXPECT_EQ(market->wanted, QStringList("gold20"));

  market->isSheetOpen = true;  // it covers all else
  for (int frame = 0; frame < 30; ++frame) Step();
  press(Qt::Key_Left);
  press(Qt::Key_Return);
  EXPECT_FALSE(market->isSheetOpen);
}

TEST_F(WindowTest, AFullFieldHoldsNoHalfOfAnEmoji) {
  const auto field = Made("TextField { maximumLength: 3; text: 'ab' }");
  QMetaObject::invokeMethod(&*field, "insert", Q_ARG(int, 2), Q_ARG(QString, "🐣"));
  EXPECT_EQ(field->property("text").toString(), "ab");
}

TEST_F(WindowTest, AFingerThatRestsOnAFieldWantsToWriteThereToo) {
  const std::unique_ptr<QPointingDevice> glass(QTest::createTouchDevice());
  const auto field = Made("TextField {}");
  Step();
  QTest::touchEvent(&window, glass.get()).press(0, {50, 30});
  QTest::qWait(QGuiApplication::styleHints()->mousePressAndHoldInterval() + 50);
  QTest::touchEvent(&window, glass.get()).release(0, {50, 30});
  EXPECT_TRUE(field->hasFocus());
}

TEST_F(WindowTest, TwoQuickPressesOpenASheetAndLeaveItOpen) {
  window.resize(1280, 720);
  const auto market = Open<Market>();
  market->isSheetOpen = true;
  for (int frame = 0; frame < 3; ++frame) Step();
  Click({300, 400});
  EXPECT_TRUE(market->isSheetOpen);
  for (int frame = 0; frame < 15; ++frame) Step();
  Click({300, 400});
  EXPECT_FALSE(market->isSheetOpen);
}

TEST_F(WindowTest, TwoQuickPressesAnswerAQuestionOnce) {
  window.resize(1280, 720);
  const auto question = Made(
      "Popup { id: question; property int bought: 0; open: true;"
      " buttons: GameButton { objectName: 'buy'; text: 'Buy';"
      " onClicked: { ++question.bought; question.open = false } } }");
  for (int frame = 0; frame < 30; ++frame) Step();
  const QPoint place = Item("buy")->mapToScene({20, 20}).toPoint();
  Click(place);
  for (int frame = 0; frame < 3; ++frame) Step();
  EXPECT_TRUE(question->isVisible());
  Click(place);
  EXPECT_EQ(question->property("bought"), 1);
}

TEST_F(WindowTest, WhatSettlesIsntPressedBesideItEither) {
  const auto button = Made(
      "GameButton { x: 20; y: 20; small: true; text: 'Sure?'; property int presses: 0; onClicked: ++presses;"
      " property alias settles: cover.visible; Settling { id: cover; visible: true } }");
  Step();
  Click({50, 16});
  EXPECT_EQ(button->property("presses"), 0);
  button->setProperty("settles", false);
  Click({50, 16});
  EXPECT_EQ(button->property("presses"), 1);
}

TEST_F(WindowTest, ReturnAcceptsNothingThatCameUnasked) {
  window.resize(1280, 720);
  const auto market = Open<Market>();
  market->comesUnasked = true;
  Step();
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(market->bought, 0);
  for (int i = 0; i < 4; ++i) QTest::keyClick(&window, Qt::Key_Up);
  for (int i = 0; i < 4; ++i) QTest::keyClick(&window, Qt::Key_Left);
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(market->bought, 1) << "it was chosen";
}

TEST_F(WindowTest, ReturnPressesTheOnlyButtonThereUnlessItCameUnasked) {
  window.resize(1280, 720);
  const auto result = Made(
      "Stage { property int presses: 0; byKeys: true; comesUnasked: true;"
      " GameButton { kind: 'shell'; text: 'Home'; onClicked: ++presses } }");
  Step();
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(result->property("presses"), 0);
  result->setProperty("comesUnasked", false);
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(result->property("presses"), 1);
}

TEST_F(WindowTest, ReturnMeansTheFieldOnlyWhileOneWritesThere) {
  window.resize(1280, 720);
  const auto market = Open<Market>();
  Step();
  Item("field")->forceActiveFocus();
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(market->signs, 1);
  EXPECT_EQ(market->bought, 0) << "the gold button was pressed too";
  QTest::keyClick(&window, Qt::Key_Up);  // chooses a thing beside it
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(market->signs, 1);
}

// As after a popup that was closed in the middle of a word.
TEST_F(WindowTest, AFieldThatIsNoLongerSeenHearsNoKeys) {
  window.resize(1280, 720);
  const auto market = Open<Market>();
  Step();
  Item("field")->forceActiveFocus();
  Item("field")->setVisible(false);
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(market->signs, 0);
  EXPECT_EQ(market->bought, 1) << "the gold button";
}

TEST_F(WindowTest, ReturnDoesNothingWhereSomethingElseLayAMomentAgo) {
  window.resize(1280, 720);
  const auto shop = Made(
      "Stage { property int bought: 0; property alias settles: cover.visible; byKeys: true;"
      " GameButton { text: 'Buy'; onClicked: ++bought; Blocker { id: cover; objectName: 'settling' } } }");
  Step();
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(shop->property("bought"), 0);
  shop->setProperty("settles", false);
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(shop->property("bought"), 1);
}

TEST_F(WindowTest, ArrowsChooseWhatHasJustCome) {
  window.resize(1280, 720);
  const auto shop = Made(
      "Stage { property int bought: 0; property alias settles: cover.visible; byKeys: true;"
      " GameButton { text: 'Buy'; onClicked: ++bought } GameButton { y: 200; kind: 'shell'; text: 'Not now' }"
      " Blocker { id: cover; objectName: 'settling' } }");
  Step();
  QTest::keyClick(&window, Qt::Key_Down);  // to "Not now"
  shop->setProperty("settles", false);
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(shop->property("bought"), 0);
}

TEST_F(WindowTest, ReturnMeansNothingElseWhileTheChosenRowShifts) {
  window.resize(1280, 720);
  const auto room = Made(
      "import QtQuick; Stage { id: room; byKeys: true; property int joined: 0; property int called: 0;"
      " function shift() { people.insert(0, { who: 'Bert' }) }"
      " ListModel { id: people; ListElement { who: 'Anna' } }"
      " LongList { x: 400; y: 200; width: 400; height: 300; shifts: true; model: people;"
      " delegate: GameButton { small: true; text: 'Join'; onClicked: ++room.joined } }"
      " GameButton { x: 900; y: 600; text: 'Play together'; onClicked: ++room.called } }");
  Step();
  QTest::keyClick(&window, Qt::Key_Down);  // to "Join"
  QMetaObject::invokeMethod(&*room, "shift");
  QTest::keyClick(&window, Qt::Key_Return);
  EXPECT_EQ(room->property("joined"), 0);
  EXPECT_EQ(room->property("called"), 0);
}

TEST_F(WindowTest, KeysMoveTheSliderThatTheyHaveChosenNotTheOneThatWasClicked) {
  window.resize(1280, 720);
  const auto stage = Made(
      "Stage { byKeys: true; Slider { objectName: 'upper'; x: 100; y: 100 } "
      "Slider { objectName: 'lower'; x: 100; y: 300 } }");
  Step();
  Click({240, 128});
  const double upper = Item("upper")->property("value").toDouble();
  EXPECT_GT(upper, 0);
  QTest::keyClick(&window, Qt::Key_Down);
  QTest::keyClick(&window, Qt::Key_Right);
  EXPECT_EQ(Item("upper")->property("value").toDouble(), upper);
  EXPECT_GT(Item("lower")->property("value").toDouble(), 0);
}
