// A popup above all menus, such as an invitation. Back calls Dismiss() instead of closing the menu below.
#pragma once
#include "screen.h"

class AutoPopup : public Screen {
  Q_OBJECT
  SHOWN(bool, isOpen)

 public:
  virtual void Dismiss() = 0;
  // Of several open popups, Back dismisses the one on top. The values follow their order in `Theme.order`.
  virtual int Layer() const { return 0; }
};
