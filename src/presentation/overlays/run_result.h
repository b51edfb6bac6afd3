// How a run ended, or whether its hero gets up again.
#pragma once
#include "screen.h"

class RunResult : public Screen {
  Q_OBJECT
  SHOWN(bool, won)
  SHOWN(bool, canRevive)
  SHOWN(bool, canPlayAgain)
  SHOWN(QString, portrait)  // a figure
  SHOWN(int, seconds)
  SHOWN(int, kills)
  SHOWN(int, gold)
  SHOWN(int, bestCombo)

 public:
  void Show(bool won, int bestCombo);
  Q_INVOKABLE void Revive();
  Q_INVOKABLE void GiveUp();
  Q_INVOKABLE void Again();
  Q_INVOKABLE void Leave();
};
