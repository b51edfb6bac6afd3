// A word of the staff to everybody, for as long as it is meant to be seen.
#pragma once
#include "cover.h"
#include "press_guard.h"

class GlobalMessagePopupView : public Cover {
  Q_OBJECT
  SHOWN(QString, title)
  SHOWN(QString, text)
  SHOWN(double, rest, -1)  // of its time; below 0: it lasts too long to watch it go

 public:
  static constexpr double maxTimerSeconds = 120;

  void OnShown(double seconds);
  Q_INVOKABLE void Dismiss() override;
  void Update() override;

 private:
  double begun = 0, end = 0;  // s of real time
  PressGuard guard;
  bool takesPresses = false;
};
