// How loud the game is, what one sees of it, and in which language it speaks. It lies over whatever is open, in a
// run and at home.
#pragma once
#include "language_manager.h"
#include "screen.h"

class SettingsView : public Screen {
  Q_OBJECT
  SHOWN(double, volume)  // 0 … 1, of all that sounds
  SHOWN(double, effects)
  SHOWN(double, music)
  SHOWN(bool, shakes)
  SHOWN(int, quality)
  SHOWN(int, camera)
  SHOWN(bool, hasCamera)  // whose distance can be chosen: in the defence of a base
  SHOWN(QString, language)
  ROWS(Language, languages)

 public:
  static bool IsOpen() { return !FindAll<SettingsView>().empty(); }
  static bool CloseOpen();  // whether there was one

  Q_INVOKABLE void SetVolume(double share);
  Q_INVOKABLE void SetEffects(double share);
  Q_INVOKABLE void SetMusic(double share);
  Q_INVOKABLE void SetShakes(bool wants);
  Q_INVOKABLE void SetQuality(int level);
  Q_INVOKABLE void SetCamera(int level);
  Q_INVOKABLE void SetLanguage(const QString& id);

  void Awake() override;
  void Update() override;
};
