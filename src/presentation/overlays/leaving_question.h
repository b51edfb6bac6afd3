// Asks before the window closes in the middle of a run. Whoever closes it again after he has seen that means it.
#pragma once
#include "screen.h"

class LeavingQuestion : public Screen {
  Q_OBJECT
  SHOWN(QString, keeps)  // what is left to whoever leaves
  SHOWN(bool, isMatch)   // against others

 public:
  static bool MayClose();   // false: it asks
  static bool CloseOpen();  // whether there was one

  void OnEnable() override;
  void OnDisable() override { pause = {}; }
  void Update() override;

 private:
  bool IsSeen() const;

  double openedAt = 0;  // s of real time
  Game::Pause pause;  // not where several play
};
