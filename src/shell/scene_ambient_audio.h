// The music of a scene. It begins when the loading screen has gone.
#pragma once
#include <QString>

#include "component.h"

class SceneAmbientAudio : public Component {
 public:
  QString ambientClip, ambientTag = "ambient";

  void Start() override { PlayAmbientWhenLoadingCompletes().Detach(); }

 private:
  Task<> PlayAmbientWhenLoadingCompletes();
};
