#include "button_audio.h"

#include <QQmlComponent>

#include "audio_manager.h"
#include "game.h"

namespace {

constexpr const char* listening = R"(
  import QtQml
  import Kit
  Connections { target: Theme; function onHeard(clip, tag) { audio.Play(clip, tag) } }
)";

}  // namespace

ButtonAudio::ButtonAudio(Game& game, QQmlEngine& engine) : game(game), context(&engine) {
  context.setContextProperty("audio", this);
  QQmlComponent component(&engine);
  component.setData(listening, QUrl());
  listener.reset(component.create(&context));
}

void ButtonAudio::Play(const QString& clip, const QString& tag) const {
  const CurrentGameScope playing(game);
  AudioManager::Singleton->PlayAudio(clip, tag);
}
