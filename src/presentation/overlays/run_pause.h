// Interrupts a run.
#pragma once
#include "screen.h"

class RunPause : public Screen {
  Q_OBJECT
  SHOWN(bool, together)  // the others don't wait
  SHOWN(bool, canPlayAgain)

 public:
  void OnEnable() override;
  void OnDestroy() override;
  Q_INVOKABLE void Again();
  Q_INVOKABLE void GiveUp();

 private:
  bool goesOn = true;  // when it closes
};
