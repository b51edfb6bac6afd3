#pragma once
#include <algorithm>

#include "dialogue_manager.h"
#include "input.h"
#include "leaving_question.h"

inline bool IsEnterPressed() { return input->keys.Pressed(Qt::Key_Return) || input->keys.Pressed(Qt::Key_Enter); }

// They are meant for what lies before all overlays.
inline bool AreKeysTaken() { return DialogueManager::IsInTheWay() || LeavingQuestion::IsOpen(); }

// Enter presses the one gold button of an overlay.
inline bool IsGoldButtonKeyPressed() { return IsEnterPressed() && !AreKeysTaken(); }

// A finger or the mouse has come down in this frame, wherever.
inline bool IsAnyPointerPressed() {
  return std::ranges::any_of(input->pointers, [](const auto& one) { return one.second.pressed; });
}
