// Opens by itself over whatever room one is in, such as an invitation. The way back leads out of it first.
#pragma once
#include "screen.h"

class Cover : public Screen {
  Q_OBJECT
  SHOWN(bool, isOpen)

 public:
  virtual void Dismiss() = 0;
};
