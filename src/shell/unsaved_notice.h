// Lies over the screen at home while something can't be kept on this device, until it is touched.
#pragma once
#include "screen.h"

class UnsavedNotice : public Screen {
  Q_OBJECT
  SHOWN(QString, text)  // none: all is well

 public:
  void Update() override;
};
