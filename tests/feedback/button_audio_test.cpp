#include "button_audio.h"

#include <QGuiApplication>
#include <QQmlComponent>
#include <QResource>

#include "game_test.h"
#include "game_window.h"
#include "sounds.h"

using ButtonAudioTest = GameTest;

TEST_F(ButtonAudioTest, EachControlHasItsSound) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  qputenv("QT_QUICK_BACKEND", "software");
  int argc = 1;
  char name[] = "test", *argv[] = {name, nullptr};
  const QGuiApplication application(argc, argv);
  QResource::registerResource(QCoreApplication::applicationDirPath() + "/pictures.rcc");
  GameWindow window(game);
  const ButtonAudio audio(game, window.engine);
  sounds->book = std::make_shared<SoundBook>(SOUNDS);
  const struct {
    const char *control, *sound;
  } cases[] = {{"GameButton {}", "button-press"},
               {"RoundButton { iconName: 'back' }", "button-back"},
               {"Toggle {}", "button-press"},
               {"GameButton { buttonClickAudio: 'purchase' }", "purchase"},
               {"GameButton { buttonClickAudio: '' }", ""}};
  for (const auto& [control, sound] : cases) {
    sounds->StopAll();
    Play(.1);
    QQmlComponent component(&window.engine);
    component.setData(QByteArray("import Kit; ") + control, QUrl());
    const std::unique_ptr<QObject> button(component.create());
    ASSERT_TRUE(button) << component.errorString().toStdString();
    QMetaObject::invokeMethod(button.get(), "clicked");
    const auto& heard = sounds->Voices();
    EXPECT_EQ(heard.empty() ? "" : heard.front()->Played().name, sound) << control;
  }
}
