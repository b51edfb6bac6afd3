#include "button_audio.h"

#include <QQmlComponent>

#include "audio_manager.h"
#include "game.h"

namespace {

constexpr const char* listenerQml = R"(
  import QtQml
  import Kit
  Connections { target: Theme; function onHeard(clip, tag) { audio.Play(clip, tag) } }
)";

}  // namespace

ButtonAudio::ButtonAudio(Game& game, QQmlEngine& engine) : game(game), context(&engine) {
  context.setContextProperty("audio", this);
  QQmlComponent component(&engine);
  component.setData(listenerQml, QUrl());
  listener.reset(component.create(&context));
}

void ButtonAudio::Play(const QString& clip, const QString& volumeTag) const {
  const CurrentGameScope scope(game);
  AudioManager::Singleton->PlayAudio(clip, volumeTag);
}
