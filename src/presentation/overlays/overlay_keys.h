#pragma once
#include <algorithm>

#include "dialogue_manager.h"
#include "input.h"

inline bool IsEnterPressed() { return input->keys.Pressed(Qt::Key_Return) || input->keys.Pressed(Qt::Key_Enter); }

// Enter presses the one gold button of an overlay, unless somebody speaks before it.
inline bool IsGoldButtonKeyPressed() { return IsEnterPressed() && !DialogueManager::IsInTheWay(); }

// A finger or the mouse has come down in this frame, wherever.
inline bool IsAnyPointerPressed() {
  return std::ranges::any_of(input->pointers, [](const auto& one) { return one.second.pressed; });
}
