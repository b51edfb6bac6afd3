#include "shell.h"

#include "auth_manager.h"
#include "game_instance.h"
#include "game_manager.h"
#include "loading_manager.h"
#include "log_out.h"
#include "scene_ambient_audio.h"
#include "start_panel.h"
#include "unsaved_notice.h"

namespace {

void PlayHomeMusic() { GameObject::Create("music")->Add<SceneAmbientAudio>()->ambientClip = "home"; }

void BuildLogin() {
  PlayHomeMusic();
  GameObject::Create("login")->Add<AuthManager>();
}

}  // namespace

void OpenStartPanel() {
  PlayHomeMusic();
  Open<StartPanel>();
  Open<UnsavedNotice>();
}

void OpenShell(const std::function<void()>& buildHome) {
  const Ref<GameObject> shell = GameObject::Create("shell");
  shell->persistent = true;
  shell->Add<LoadingManager>();
  shell->Add<GameManager>();
  SceneList& scenes = Game::Current().scenes;
  scenes.Add(LogOut::loginScene, BuildLogin);
  scenes.Add(GameInstance::Singleton->mainMenuScene.toStdString(), buildHome);
  scenes.Load(LogOut::loginScene)->Begin();
}
