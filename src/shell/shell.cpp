#include "shell.h"

#include "auth_manager.h"
#include "game_instance.h"
#include "game_manager.h"
#include "interrupted_run_rewards.h"
#include "loading_manager.h"
#include "log_out.h"
#include "scene_ambient_audio.h"

namespace {

void BuildLogin() {
  GameObject::Create("music")->Add<SceneAmbientAudio>()->ambientClip = "home";
  GameObject::Create("login")->Add<AuthManager>();
}

}  // namespace

void StartGameAtLogin(const std::function<void()>& buildHome) {
  const Ref<GameObject> shell = GameObject::Create("shell");
  shell->persistent = true;
  shell->Add<LoadingManager>();
  shell->Add<GameManager>();
  shell->Add<InterruptedRunRewards>();
  SceneList& scenes = Game::Current().scenes;
  scenes.Add(LogOut::loginScene, BuildLogin);
  scenes.Add(GameInstance::Singleton->mainMenuScene.toStdString(), buildHome);
  scenes.Load(LogOut::loginScene)->SwitchWhenReady();
}
