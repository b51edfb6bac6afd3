#include "auth_manager.h"

#include "backend_manager.h"
#include "game_instance.h"
#include "loading_manager.h"

void AuthManager::Start() { SignIn().Detach(); }

Task<> AuthManager::SignIn() {
  if (!co_await BackendManager::Service->TryAutoLoginAsync())
    co_return WriteLog(Log::Level::Error, LogName(), "nobody is signed in");
  LoadingManager::Singleton->LoadSceneWithLoadingScreen(GameInstance::Singleton->mainMenuScene).Detach();
}
