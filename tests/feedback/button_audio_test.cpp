#include "button_audio.h"

#include <QQmlComponent>
#include <QResource>

#include "game_window.h"
#include "offscreen_test.h"
#include "sounds.h"

using ButtonAudioTest = OffscreenTest;

TEST_F(ButtonAudioTest, EachControlHasItsSound) {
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
    const auto& playing = sounds->Voices();
    EXPECT_EQ(playing.empty() ? "" : playing.front()->Definition().name, sound) << control;
  }
}
