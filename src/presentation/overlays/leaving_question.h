// Asks before the window closes in the middle of a run. Whoever closes it again after he has seen that means it.
#pragma once
#include "moment.h"
#include "screen.h"

class LeavingQuestion : public Screen {
  Q_OBJECT
  SHOWN(bool, isMatch)  // against others

 public:
  static bool MayClose();   // false: it asks
  static bool IsOpen();     // no press is meant for what lies below
  static bool CloseOpen();  // whether there was one

  void OnEnable() override;
  void OnDisable() override { pause = {}; }
  void Update() override;

 private:
  Moment opened;
  Game::Pause pause;  // not where several play
};
