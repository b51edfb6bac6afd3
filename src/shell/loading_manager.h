// Every change of scene happens behind its screen, one after another.
//   LoadingManager::Singleton->LoadSceneWithLoadingScreen("Home").Detach();
#pragma once
#include "loading_screen_view.h"

class LoadingManager : public Component {
 public:
  static inline const PerGame<Ref<LoadingManager>> Singleton;

  bool isLoading = false;  // the screen covers the game

  // Until the new scene is there; its screen goes a moment later. A change that is asked for while another one is
  // under way comes after it, and of several such only the last.
  Task<> LoadSceneWithLoadingScreen(QString scene, float minTime = 0);

  // For who changes the scene himself. The screen stays for so many seconds, and `LoadingRun::MinimumSeconds` in
  // any case. Then it goes by itself, or with Close() if it is held.
  void Open(float minTime);
  void HoldOpen(float maxSeconds, float minTime);
  void Close();
  void SetStatus(const QString& text) { status = text; }  // what it says until it is closed

  void Awake() override;
  void Update() override;

 private:
  Task<> ChangeScenes();
  Task<> ChangeTo(QString scene);
  bool MayGo() const;
  void ForceHideUi();

  Ref<LoadingScreenView> view;
  QString status;
  double openedAt = 0, minimum = 0, holdUntil = 0;  // s of real time
  bool isClosed = false;

  QString wanted;  // the next scene
  bool isChanging = false;
  Completion<> changed;
  long newSceneUntil = 0;  // a frame
  int lastPictures = 0;
};
