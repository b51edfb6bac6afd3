#pragma once
#include "input.h"

// Enter presses the one gold button of an overlay.
inline bool IsGoldButtonKeyPressed() {
  return input->keys.Pressed(Qt::Key_Return) || input->keys.Pressed(Qt::Key_Enter);
}
