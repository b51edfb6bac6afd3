#pragma once
#include <algorithm>

#include "input.h"

// Enter presses the one gold button of an overlay.
inline bool IsGoldButtonKeyPressed() {
  return input->keys.Pressed(Qt::Key_Return) || input->keys.Pressed(Qt::Key_Enter);
}

// A finger or the mouse has come down in this frame, wherever.
inline bool IsAnyPointerPressed() {
  return std::ranges::any_of(input->pointers, [](const auto& one) { return one.second.pressed; });
}
